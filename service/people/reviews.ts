import type { Review, ReviewRow } from '@/records/review'
import { byId, type Db, memberBrief } from '../core'

export function reviewRow(db: Db, review: Review): ReviewRow {
  const reply = db.reviewReplies.filter(({ comments_id }) => comments_id === review.id)
  return {
    ...review,
    course: byId(db.courses, review.course_id),
    goods: byId(db.goods, review.goods_id),
    user: memberBrief(db, review.user_id),
    star_level_text: db.reviewLevels[review.star_level - 1]?.name ?? '',
    is_reply: reply.length,
    reply: reply.map((answer) => ({ ...answer, store_user: byId(db.staff, answer.store_user_id) })),
  }
}
