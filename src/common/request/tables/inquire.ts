import { download, entry, value, type Id } from '../entry'

export const inquire = {
  List: entry({ method: 'get', url: 'user_inquire' }),
  Detail: entry<unknown, { id: Id }>({ method: 'get', url: 'user_inquire', route: [value('id')] }),
  SetAdviser: entry<unknown, { id: Id }>({ method: 'post', url: '/user_inquire/set_adviser', route: [value('id')] }),
  SetCard: entry<unknown, { id: Id }>({ method: 'post', url: '/user_inquire/set_card', route: [value('id')] }),
  Tag: entry({ method: 'get', url: 'user_inquire_config' }),
  Newlist: entry({ method: 'post', url: 'user_inquire' }),
  Editor: entry<unknown, { id: Id }>({ method: 'put', url: 'user_inquire', route: [value('id')] }),
  Export: download({ url: 'user_inquire/export' }),
  DelDetail: entry<unknown, { id: Id }>({ method: 'delete', url: 'user_inquire', route: [value('id')] }),
}
