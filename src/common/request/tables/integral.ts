import { entry, value, type Id } from '../entry'

export const integral = {
  List: entry({ method: 'get', url: 'integral' }),
  Change: entry<unknown, { id: Id }>({ method: 'put', url: 'integral/change', route: [value('id')] }),
}
