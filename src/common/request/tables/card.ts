import type { CardType } from '@/records/card-type'
import type { Paged } from '@/records/common'
import type { CardStatus } from '@/records/member-card'
import { entry, named, value, type Id, type ListParams } from '../entry'

export const card = {
  Add: entry({ method: 'post', url: 'membership_card' }),
  List: entry<Paged<CardType>, ListParams & { venues_id: Id }>({
    method: 'get',
    url: 'membership_card',
    route: [named('venues_id')],
  }),
  Info: entry<unknown, { id: Id }>({ method: 'get', url: 'membership_card', route: [value('id')] }),
  Edit: entry<unknown, { id: Id }>({ method: 'put', url: 'membership_card', route: [value('id')] }),
  Del: entry<unknown, { id: Id }>({ method: 'delete', url: 'membership_card', route: [value('id')] }),
  Upgrade: entry<unknown, { id: Id; field: string }>({
    method: 'put',
    url: 'membership_card',
    route: [value('id'), value('field')],
  }),
  Demotion: entry<unknown, { id: Id; field: string }>({
    method: 'put',
    url: 'membership_card',
    route: [value('id'), value('field')],
  }),
  Status: entry<Record<string, CardStatus>>({ method: 'get', url: '/common/app_card_status' }),
  Way: entry({ method: 'get', url: 'common/pay_method' }),
}
