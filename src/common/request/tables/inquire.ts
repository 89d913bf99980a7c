import { entry, value } from '../entry'

export const inquire = {
  List: entry({ method: 'get', url: 'user_inquire' }),
  Detail: entry({ method: 'get', url: 'user_inquire', route: [value('id')] }),
  SetAdviser: entry({ method: 'post', url: '/user_inquire/set_adviser', route: [value('id')] }),
  SetCard: entry({ method: 'post', url: '/user_inquire/set_card', route: [value('id')] }),
  Tag: entry({ method: 'get', url: 'user_inquire_config' }),
  Newlist: entry({ method: 'post', url: 'user_inquire' }),
  Editor: entry({ method: 'put', url: 'user_inquire', route: [value('id')] }),
  Export: entry({ method: 'download', url: 'user_inquire/export' }),
  DelDetail: entry({ method: 'delete', url: 'user_inquire', route: [value('id')] }),
}
