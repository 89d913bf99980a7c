import type { Flag } from '@/records/common'
import type { Goods } from '@/records/goods'
import { dayAt, type Sample, timeText } from '../../core'
import { table } from '../table'

declare module '../../core/db' {
  interface MoreRecords {
    goods: Goods[]
  }
}

/**
 * What the mall sells: one card, several joined by "+", or a combo. `ends` is a flash sale's last day, counted from today.
 * The first six are those that people have bought.
 */
const offers = table<'venue' | 'name' | 'sold' | 'price' | 'listed' | 'ends' | 'opens' | 'buyers' | 'hidden'>(`
  venue | name | sold | price | listed | ends | opens | buyers | hidden
  1 | 十次卡 | 十次卡 | 1080 | 1280 | | 1 | 46 |
  1 | 私教二十次卡 | 私教二十次卡 | 6480 | 7200 | 6 | 3 | 12 |
  1 | 轻享储值卡 | 轻享储值卡 | 600 | 600 | | 0 | 23 |
  1 | 滨江月卡 | 滨江月卡 | 688 | 880 | -20 | 0 | 60 |
  1 | 新客三次体验卡 | 新客三次体验卡 | 99 | 198 | | 3 | 187 |
  1 | 七天畅练体验卡 | 七天畅练体验卡 | 129 | 258 | | 2 | 95 |
  1 | 姐妹同行：季卡与体验卡一起送 | 滨江季卡+新客三次体验卡+七天畅练体验卡 | 2280 | 2706 | 13 | 1 | 8 |
  1 | 新手成长套餐 | 新手成长套餐 | 1129 | 1378 | | 0 | 17 |
  1 | 五十次卡 | 五十次卡 | 3980 | 4500 | | 1 | 5 | 1
  2 | 湖滨季卡 | 湖滨季卡 | 1880 | 1980 | | 0 | 31 |
  3 | 木棉年卡 | 木棉年卡 | 5580 | 5980 | | 0 | 9 |
`)

export const records: Sample<'goods'> = {
  goods: ({ cardTypes, cardCombos }, now) =>
    offers.map((row, index) => {
      const named = (name: string) => cardTypes.find((type) => type.name === name)
      const cards = row.sold.split('+').flatMap((name) => named(name) ?? [])
      const [card] = cards
      const combo = cardCombos.find(({ name }) => name === row.sold)
      const picture = { 0: 'time', 1: 'num', 2: 'stored' }[card?.type ?? 0]
      return {
        ...{ id: index + 1, venues_id: Number(row.venue), name: row.name, images: `pictures/card-${picture}.jpg` },
        is_seckill: row.ends ? 1 : 0,
        end_time: row.ends ? timeText(dayAt(now, Number(row.ends), 1439)) : '0000-00-00 00:00:00',
        sales_method: combo ? 2 : cards.length > 1 ? 1 : 0,
        card: cards.length === 1 && card ? card : null,
        cards: cards.length > 1 ? cards : [],
        card_combo: combo ?? null,
        ...{ price: Number(row.price), line_price: Number(row.listed) },
        open_card_type: Number(row.opens) as Goods['open_card_type'],
        ...{ sales_actual: Number(row.buyers), is_hidden: Number(row.hidden) as Flag },
      }
    }),
}
