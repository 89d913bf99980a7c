import type { Penalty, PenaltyRow } from '@/records/penalty'
import { byId, type Db, type Handlers, listOf, memberBrief, recordOf } from '../../core'
import { cancelPenalty } from '../penalties'

function row(db: Db, penalty: Penalty): PenaltyRow {
  const card = byId(db.memberCards, penalty.user_membership_card_id)
  return {
    ...penalty,
    user: memberBrief(db, penalty.user_id),
    user_membership_card: card && { number: card.number, card: byId(db.cardTypes, card.membership_card_id) },
    course_subscribe_list: penalty.course_subscribe_id.flatMap((id) => {
      const booking = byId(db.bookings, id)
      return booking ? { id, name: byId(db.courses, booking.course_id)?.name ?? '课程已删除' } : []
    }),
  }
}

export const penalty: Handlers<'penalty'> = {
  /** Newest first. */
  List(params, context) {
    context.demand('s_workbench_promise_penalty')
    const { db } = context
    return listOf(context, params, db.penalties.toReversed(), { show: (penalty) => row(db, penalty) })
  },

  Cancel({ id }, context) {
    context.demand('s_workbench_promise_penalty')
    const { db, now, staff } = context
    cancelPenalty(db, recordOf(context, db.penalties, id, '惩罚记录不存在'), now, staff)
    return context.reply('取消成功', null)
  },
}
