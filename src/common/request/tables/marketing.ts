import type { CardCombo } from '@/records/card-type'
import type { Paged } from '@/records/common'
import { download, entry, value, word, type Id, type ListParams } from '../entry'

export const marketing = {
  GroupBookList: entry({ method: 'get', url: 'group_book' }),
  Add: entry({ method: 'post', url: 'group_book' }),
  GroupBookInfo: entry<unknown, { id: Id }>({ method: 'get', url: 'group_book', route: [value('id')] }),
  MemberList: entry<unknown, { activity_id: Id }>({ method: 'get', url: 'group_book/team', route: [value('activity_id')] }),
  MemberInfo: entry<unknown, { activity_id: Id; team_id: Id }>({
    method: 'get',
    url: 'group_book/team',
    route: [value('activity_id'), value('team_id')],
  }),
  StopGroup: entry<unknown, { id: Id; type: Id }>({ method: 'put', url: 'group_book', route: [value('id'), value('type')] }),
  PutGroup: entry<unknown, { id: Id }>({ method: 'put', url: 'group_book', route: [value('id')] }),
  MixList: entry<Paged<CardCombo>, ListParams & { venues_id?: Id }>({ method: 'get', url: 'card_combo' }),
  AddMix: entry({ method: 'post', url: 'card_combo' }),
  MixInfo: entry<unknown, { id: Id }>({ method: 'get', url: 'card_combo', route: [value('id')] }),
  MixDel: entry<unknown, { id: Id }>({ method: 'delete', url: 'card_combo', route: [value('id')] }),
  MixPut: entry<unknown, { id: Id }>({ method: 'put', url: 'card_combo', route: [value('id')] }),
  AddActive: entry({ method: 'post', url: 'offline_event' }),
  CancelActive: entry<unknown, { id: Id }>({ method: 'put', url: 'offline_event', route: [value('id'), word('cancel')] }),
  DeleteActive: entry<unknown, { id: Id }>({ method: 'delete', url: 'offline_event', route: [value('id')] }),
  PutActive: entry<unknown, { id: Id }>({ method: 'put', url: 'offline_event', route: [value('id')] }),
  GetActive: entry({ method: 'get', url: 'offline_event' }),
  ActiveInfo: entry<unknown, { id: Id }>({ method: 'get', url: 'offline_event', route: [value('id')] }),
  ActiveMember: entry<unknown, { id: Id }>({ method: 'get', url: 'offline_event', route: [value('id'), word('registrant')] }),
  ExActive: download<{ id: Id }>({ url: 'offline_event', route: [value('id'), word('export')] }),
  ActiveSign: entry<unknown, { id: Id }>({
    method: 'put',
    url: 'offline_event/registrant',
    route: [value('id'), word('sign_in')],
  }),
}
