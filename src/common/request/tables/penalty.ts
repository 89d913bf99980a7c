import { entry, named, value, type Id } from '../entry'

export const penalty = {
  List: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'penalty', route: [named('venues_id')] }),
  Cancel: entry<unknown, { id: Id }>({ method: 'put', url: 'penalty/cancel', route: [value('id')] }),
}
