import { entry, named, value, type Id } from '../entry'

export const notice = {
  List: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'notice', route: [named('venues_id')] }),
  Add: entry({ method: 'post', url: 'notice' }),
  Edit: entry<unknown, { id: Id }>({ method: 'put', url: 'notice', route: [value('id')] }),
  Delete: entry<unknown, { id: Id }>({ method: 'delete', url: 'notice', route: [value('id')] }),
  Info: entry<unknown, { id: Id }>({ method: 'get', url: 'notice', route: [value('id')] }),
  SaveAll: entry({ method: 'post', url: 'notice_save_all' }),
}
