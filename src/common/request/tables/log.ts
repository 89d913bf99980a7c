import { entry, named } from '../entry'

export const log = {
  Operation: entry({ method: 'get', url: 'operation_log', route: [named('venues_id')] }),
}
