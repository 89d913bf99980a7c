import { entry, value, type Id } from '../entry'

export const homeSet = {
  AllInfo: entry({ method: 'get', url: 'home_set' }),
  Info: entry<unknown, { setting_type: Id }>({ method: 'get', url: 'home_set/block', route: [value('setting_type')] }),
  PostConfig: entry<unknown, { setting_type: Id }>({ method: 'post', url: 'home_set/block', route: [value('setting_type')] }),
  Link: entry({ method: 'get', url: 'home_set/link' }),
}
