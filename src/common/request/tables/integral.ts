import { entry, value } from '../entry'

export const integral = {
  List: entry({ method: 'get', url: 'integral' }),
  Change: entry({ method: 'put', url: 'integral/change', route: [value('id')] }),
}
