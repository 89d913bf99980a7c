import { entry, value, type Id } from '../entry'

export const poster = {
  List: entry({ method: 'get', url: 'poster_template' }),
  Info: entry<unknown, { id: Id }>({ method: 'get', url: 'poster_template', route: [value('id')] }),
}
