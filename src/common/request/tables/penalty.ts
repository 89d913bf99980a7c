import { entry, named, value } from '../entry'

export const penalty = {
  List: entry({ method: 'get', url: 'penalty', route: [named('venues_id')] }),
  Cancel: entry({ method: 'put', url: 'penalty/cancel', route: [value('id')] }),
}
