import { cardProblem } from '../bookings'
import type { Handlers } from '../handlers'
import { find, page } from '../lists'
import { id, text } from '../params'
import { peopleOf } from '../people'
import { listOf } from '../rights'
import { cardRow } from '../rows'
import { dateText } from '../sample/dates'

export const user: Handlers<'user'> = {
  /** `type` "visitor" and "all" widen the members' list for the pickers. */
  MemberList: ({ type, ...params }, context) =>
    peopleOf(context, params, ({ is_membership }) => type === 'all' || !is_membership === (type === 'visitor')),

  Info: (params, { db, brand }) =>
    find(
      db.members.filter(({ appid }) => appid === brand.id),
      params.id,
      '会员不存在',
    ),

  VipCardList(params, context) {
    const { db, now } = context
    const cards = db.memberCards.filter((card) => !card.delete_time)
    return listOf(context, params, cards, { show: (card) => cardRow(db, card, now) })
  },

  /** A member's cards, with whether each can pay for the course today. */
  NewCardList({ course_id, user_id, card_type, ...params }, { db, brand, now }) {
    const cards = db.memberCards
      .filter((card) => card.user_id === id(user_id) && card.appid === brand.id && !card.delete_time)
      .filter((card) => !text(card_type) || card.card_type === Number(card_type))
    return page(cards, params, {
      show: (card) => ({
        ...cardRow(db, card, now),
        course_limit: !cardProblem(db, card, id(course_id), 1, dateText(now)),
        status: { id: card.status_id, name: db.cardStatuses.find((state) => state.id === card.status_id)?.name ?? '' },
      }),
    })
  },
}
