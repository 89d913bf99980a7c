import { entry, value } from '../entry'

export const locker = {
  List: entry({ method: 'get', url: 'locker' }),
  Info: entry({ method: 'get', url: 'locker', route: [value('id')] }),
  Add: entry({ method: 'post', url: 'locker' }),
  Modify: entry({ method: 'put', url: 'locker', route: [value('id')] }),
  Delete: entry({ method: 'delete', url: 'locker', route: [value('id')] }),
  LeaseList: entry({ method: 'get', url: 'locker_lease_record' }),
  LeaseInfo: entry({ method: 'get', url: 'locker_lease_record', route: [value('locker_id')] }),
  Lease: entry({ method: 'post', url: 'locker_lease_record' }),
  DelLeaseInfo: entry({ method: 'delete', url: 'locker_lease_record', route: [value('id')] }),
}
