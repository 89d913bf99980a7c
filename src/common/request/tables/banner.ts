import { entry, named, value, type Id } from '../entry'

export const banner = {
  Add: entry({ method: 'post', url: 'store_slide' }),
  List: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'store_slide', route: [named('venues_id')] }),
  Info: entry<unknown, { id: Id }>({ method: 'get', url: 'store_slide', route: [value('id')] }),
  Delete: entry<unknown, { id: Id }>({ method: 'delete', url: 'store_slide', route: [value('id')] }),
  Edit: entry<unknown, { id: Id }>({ method: 'put', url: 'store_slide', route: [value('id')] }),
}
