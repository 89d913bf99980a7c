import { expect, test } from 'vitest'
import type { CardType } from '@/records/card-type'
import { CardKind } from '@/records/common'
import { SalesMethod } from '@/records/goods'
import { newOffer, toGoods, type Offer } from './goods-form'

const card = { id: 6, name: '十次卡', type: CardKind.count, valid_period: '{"type":"month","digital":2}' } as CardType
/** What the offer held before. */
const stored = { card, membership_card_id: 6, membership_card_ids: [6], card_combo_id: 4, sales_actual: 3, comments_count: 2 }
const now = new Date('2026-03-02T10:00')

test.each<[string, Partial<Offer>, object]>([
  [
    'sold count untouched',
    { soldCount: '3' },
    { sales_actual: undefined, sales_before: undefined, is_hidden: 0, restriction: 0, card: undefined, comments_count: 2 },
  ],
  ['sold count typed', { soldCount: '7' }, { sales_actual: '7', sales_before: 3 }],
  ['sold count emptied', { soldCount: '' }, { sales_actual: 0, sales_before: 3 }],
  ['limit switched off', { limit: '2' }, { restriction: 0, seckill_restriction: 0 }],
  [
    'flash sale',
    { is_seckill: 1, price: '9', line_price: '20', isLimited: true, limit: '2' },
    { price: '20', seckill_price: '9', restriction: 0, seckill_restriction: '2' },
  ],
  ['recommendation off', { recommend_image: 'a.jpg' }, { is_recommend: 0, recommend_image: '' }],
  [
    'combo after cards',
    { choice: { sales_method: SalesMethod.combo, cards: [card], card_combo: { id: 4, name: '套餐' } } },
    { card_combo_id: 4, membership_card_ids: undefined, membership_card_id: undefined },
  ],
  [
    'one card, as offers had before',
    { choice: { sales_method: SalesMethod.oneCard, cards: [card], card_combo: null } },
    { membership_card_id: 6, valid_time: '2026-05-02', card_valid_period: { unit: '个月' }, card_combo_id: undefined },
  ],
])('%s', (_, changes, sent) => {
  const goods = JSON.parse(JSON.stringify({ ...stored, ...toGoods({ ...newOffer(0), ...changes }, 3, now) })) as object
  for (const [field, value] of Object.entries(sent))
    if (value === undefined) expect(goods).not.toHaveProperty(field)
    else expect(goods).toMatchObject({ [field]: value })
})
