import type { FollowUp, FollowUpRow } from '@/records/follow-up'
import { byId, type Context, filter, isFound, type Params, staffBrief, text, venuesOf } from '../core'

export const followUpRow = ({ db }: Context, talk: FollowUp): FollowUpRow => ({
  ...talk,
  user: byId(db.members, talk.user_id),
  store_user: staffBrief(db, talk.store_user_id, talk.venues_id),
})

/** The venue's talks that a list and its export ask for, newest first. */
export function followUpsOf(context: Context, { query, q }: Params) {
  const { db } = context
  const venues = new Set(venuesOf(context).map(({ id }) => id))
  const word = text(q)
  const isMatch = ({ user_id, content }: FollowUp) => !word || isFound(word, byId(db.members, user_id), content)
  const talks = db.followUps.filter((talk) => venues.has(talk.venues_id) && isMatch(talk))
  return filter(talks, query)
}
