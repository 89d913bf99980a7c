import { entry, value, type Id } from '../entry'

export const locker = {
  List: entry({ method: 'get', url: 'locker' }),
  Info: entry<unknown, { id: Id }>({ method: 'get', url: 'locker', route: [value('id')] }),
  Add: entry({ method: 'post', url: 'locker' }),
  Modify: entry<unknown, { id: Id }>({ method: 'put', url: 'locker', route: [value('id')] }),
  Delete: entry<unknown, { id: Id }>({ method: 'delete', url: 'locker', route: [value('id')] }),
  LeaseList: entry({ method: 'get', url: 'locker_lease_record' }),
  LeaseInfo: entry<unknown, { locker_id: Id }>({ method: 'get', url: 'locker_lease_record', route: [value('locker_id')] }),
  Lease: entry({ method: 'post', url: 'locker_lease_record' }),
  DelLeaseInfo: entry<unknown, { id: Id }>({ method: 'delete', url: 'locker_lease_record', route: [value('id')] }),
}
