import type { CardType, CardTypeForm, CardTypeRow } from '@/records/card-type'
import type { Flag, Paged } from '@/records/common'
import type { CardStatus } from '@/records/member-card'
import { entry, named, value, type Id, type ListParams } from '../entry'

export const card = {
  Add: entry<null, CardTypeForm>({ method: 'post', url: 'membership_card' }),
  List: entry<Paged<CardType>, ListParams & { venues_id: Id }>({
    method: 'get',
    url: 'membership_card',
    route: [named('venues_id')],
  }),
  Info: entry<CardTypeRow, { id: Id }>({ method: 'get', url: 'membership_card', route: [value('id')] }),
  Edit: entry<null, CardTypeForm & { id: Id }>({ method: 'put', url: 'membership_card', route: [value('id')] }),
  Del: entry<null, { id: Id }>({ method: 'delete', url: 'membership_card', route: [value('id')] }),
  /** To all venues of the brand. */
  Upgrade: entry<null, { id: Id; field: 'upgrade' }>({
    method: 'put',
    url: 'membership_card',
    route: [value('id'), value('field')],
  }),
  /** To one venue, with the cards that were issued. 701 asks first where others lose by it. */
  Demotion: entry<null, { id: Id; field: 'demotion'; venues_id: Id; force?: Flag }>({
    method: 'put',
    url: 'membership_card',
    route: [value('id'), value('field')],
  }),
  Status: entry<Record<string, CardStatus>>({ method: 'get', url: '/common/app_card_status' }),
  Way: entry({ method: 'get', url: 'common/pay_method' }),
}
