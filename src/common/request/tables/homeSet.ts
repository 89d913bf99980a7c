import { entry, value } from '../entry'

export const homeSet = {
  AllInfo: entry({ method: 'get', url: 'home_set' }),
  Info: entry({ method: 'get', url: 'home_set/block', route: [value('setting_type')] }),
  PostConfig: entry({ method: 'post', url: 'home_set/block', route: [value('setting_type')] }),
  Link: entry({ method: 'get', url: 'home_set/link' }),
}
