import { entry, named, type Id } from '../entry'

export const log = {
  Operation: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'operation_log', route: [named('venues_id')] }),
}
