import type { CardCombo } from '@/records/card-type'
import type { Paged } from '@/records/common'
import { entry, value, word } from '../entry'

export const marketing = {
  GroupBookList: entry({ method: 'get', url: 'group_book' }),
  Add: entry({ method: 'post', url: 'group_book' }),
  GroupBookInfo: entry({ method: 'get', url: 'group_book', route: [value('id')] }),
  MemberList: entry({ method: 'get', url: 'group_book/team', route: [value('activity_id')] }),
  MemberInfo: entry({ method: 'get', url: 'group_book/team', route: [value('activity_id'), value('team_id')] }),
  StopGroup: entry({ method: 'put', url: 'group_book', route: [value('id'), value('type')] }),
  PutGroup: entry({ method: 'put', url: 'group_book', route: [value('id')] }),
  MixList: entry<Paged<CardCombo>>({ method: 'get', url: 'card_combo' }),
  AddMix: entry({ method: 'post', url: 'card_combo' }),
  MixInfo: entry({ method: 'get', url: 'card_combo', route: [value('id')] }),
  MixDel: entry({ method: 'delete', url: 'card_combo', route: [value('id')] }),
  MixPut: entry({ method: 'put', url: 'card_combo', route: [value('id')] }),
  AddActive: entry({ method: 'post', url: 'offline_event' }),
  CancelActive: entry({ method: 'put', url: 'offline_event', route: [value('id'), word('cancel')] }),
  DeleteActive: entry({ method: 'delete', url: 'offline_event', route: [value('id')] }),
  PutActive: entry({ method: 'put', url: 'offline_event', route: [value('id')] }),
  GetActive: entry({ method: 'get', url: 'offline_event' }),
  ActiveInfo: entry({ method: 'get', url: 'offline_event', route: [value('id')] }),
  ActiveMember: entry({ method: 'get', url: 'offline_event', route: [value('id'), word('registrant')] }),
  ExActive: entry({ method: 'download', url: 'offline_event', route: [value('id'), word('export')] }),
  ActiveSign: entry({ method: 'put', url: 'offline_event/registrant', route: [value('id'), word('sign_in')] }),
}
