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
    reply: reply.map((answer) => {
      const person = byId(db.staff, answer.store_user_id)
      return { ...answer, store_user: person && { id: person.id, real_name: person.real_name, is_super: person.is_super } }
    }),
  }
}
