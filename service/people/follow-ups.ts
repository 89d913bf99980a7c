import type { FollowUp, FollowUpRow } from '@/records/follow-up'
import { byId, type Context, filter, type Params, staffBrief, text, venuesOf } from '../core'

export const followUpRow = ({ db }: Context, talk: FollowUp): FollowUpRow => ({
  ...talk,
  user: byId(db.members, talk.user_id),
  store_user: staffBrief(db, talk.store_user_id, talk.venues_id),
})

/** The venue's talks that a list and its export ask for, newest first. */
export function followUpsOf(context: Context, { query, q }: Params) {
  const { db } = context
  const venues = new Set(venuesOf(context, undefined).map(({ id }) => id))
  const word = text(q).toLowerCase()
  const isMeant = ({ user_id, content }: FollowUp) => {
    const { real_name, nickname, phone } = byId(db.members, user_id) ?? {}
    return [content, real_name, nickname, phone].some((field) => field?.toLowerCase().includes(word))
  }
  const talks = db.followUps.filter((talk) => venues.has(talk.venues_id) && (!word || isMeant(talk)))
  return filter(talks, query)
}
