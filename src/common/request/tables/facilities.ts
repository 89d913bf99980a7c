import { entry, value, type Id } from '../entry'

export const facilities = {
  List: entry({ method: 'get', url: 'venues/device' }),
  Add: entry({ method: 'post', url: 'venues/device' }),
  Detail: entry<unknown, { id: Id }>({ method: 'get', url: 'venues/device', route: [value('id')] }),
  Update: entry<unknown, { id: Id }>({ method: 'put', url: 'venues/device', route: [value('id')] }),
  Del: entry<unknown, { id: Id }>({ method: 'delete', url: 'venues/device', route: [value('id')] }),
  Default: entry({ method: 'get', url: 'venues/device/default_list' }),
  Setshow: entry({ method: 'post', url: 'venues/device/set_show' }),
}
