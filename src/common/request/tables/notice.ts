import { entry, named, value } from '../entry'

export const notice = {
  List: entry({ method: 'get', url: 'notice', route: [named('venues_id')] }),
  Add: entry({ method: 'post', url: 'notice' }),
  Edit: entry({ method: 'put', url: 'notice', route: [value('id')] }),
  Delete: entry({ method: 'delete', url: 'notice', route: [value('id')] }),
  Info: entry({ method: 'get', url: 'notice', route: [value('id')] }),
  SaveAll: entry({ method: 'post', url: 'notice_save_all' }),
}
