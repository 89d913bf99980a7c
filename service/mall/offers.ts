import type { CardType } from '@/records/card-type'
import { type Db, timeText } from '../core'
import { snapshotOf } from './goods'
import { cardsIn } from './selling'

/** What sells cards of a type now or soon, by themselves or in a combo. */
export function offersWith(db: Db, { id }: CardType, now: Date): { name: string; venues_id: number }[] {
  const isOver = ({ end_time }: { end_time: string }) => end_time <= timeText(now)
  const goods = db.goods.filter((item) => !item.is_hidden && !(item.is_seckill && isOver(item)))
  const groupBuys = db.groupBuys.filter((activity) => activity.status && !isOver(activity))
  return [
    ...goods.filter((item) => snapshotOf(db, item).card_terms.some((card) => card.id === id)),
    ...groupBuys.filter((activity) => cardsIn(db, { ...activity, types: activity.membership_card_id }).includes(id)),
  ]
}
