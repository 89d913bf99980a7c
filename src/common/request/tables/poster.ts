import { entry, value } from '../entry'

export const poster = {
  List: entry({ method: 'get', url: 'poster_template' }),
  Info: entry({ method: 'get', url: 'poster_template', route: [value('id')] }),
}
