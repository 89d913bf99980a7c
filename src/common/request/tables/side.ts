import { entry, named, value, type Id } from '../entry'

export const side = {
  List: entry<unknown, { user_id: Id }>({ method: 'get', url: 'user_side', route: [named('user_id')] }),
  GetInfo: entry<unknown, { user_side: Id }>({ method: 'get', url: 'user_side', route: [value('user_side')] }),
  Add: entry({ method: 'post', url: 'user_side' }),
  Put: entry<unknown, { user_side: Id }>({ method: 'put', url: 'user_side', route: [value('user_side')] }),
  Delete: entry<unknown, { user_side: Id }>({ method: 'delete', url: 'user_side', route: [value('user_side')] }),
}
