import type { CardKind, Flag } from './common'

/** When a card that was bought in the mall opens. */
export const OPENINGS = { 0: '立即开卡', 1: '首次预约开卡', 2: '特定时间开卡', 3: '首次上课开卡' } as const

interface Sold {
  id: number
  name: string
  type?: CardKind
}

/** Cards that members buy in the mall: at any time, or in a flash sale (`goods`). */
export interface Goods {
  id: number
  venues_id: number
  name: string
  /** The cover. */
  images: string
  is_seckill: Flag
  /** When the flash sale ends. */
  end_time: string
  /** 0 one card, 1 several, 2 a combo: the field below that holds what is sold. */
  sales_method: 0 | 1 | 2
  card: Sold | null
  cards: Sold[]
  card_combo: Sold | null
  price: number
  /** The price shown struck through. */
  line_price: number
  open_card_type: keyof typeof OPENINGS
  sales_actual: number
  /** Not shown to members. */
  is_hidden: Flag
}

/** What is sold, in a few words. */
export function contentOf({ sales_method, card, cards, card_combo }: Goods) {
  const [first] = cards
  if (sales_method === 0) return card?.name ?? '--'
  if (sales_method === 2) return card_combo?.name ?? '--'
  return first ? `${first.name}等${cards.length}张卡` : '--'
}
