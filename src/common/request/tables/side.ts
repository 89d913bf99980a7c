import { entry, named, value } from '../entry'

export const side = {
  List: entry({ method: 'get', url: 'user_side', route: [named('user_id')] }),
  GetInfo: entry({ method: 'get', url: 'user_side', route: [value('user_side')] }),
  Add: entry({ method: 'post', url: 'user_side' }),
  Put: entry({ method: 'put', url: 'user_side', route: [value('user_side')] }),
  Delete: entry({ method: 'delete', url: 'user_side', route: [value('user_side')] }),
}
