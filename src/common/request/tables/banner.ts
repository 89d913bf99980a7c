import { entry, named, value } from '../entry'

export const banner = {
  Add: entry({ method: 'post', url: 'store_slide' }),
  List: entry({ method: 'get', url: 'store_slide', route: [named('venues_id')] }),
  Info: entry({ method: 'get', url: 'store_slide', route: [value('id')] }),
  Delete: entry({ method: 'delete', url: 'store_slide', route: [value('id')] }),
  Edit: entry({ method: 'put', url: 'store_slide', route: [value('id')] }),
}
