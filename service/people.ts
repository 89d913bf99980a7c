import type { Member } from '@/records/member'
import type { Context, Params } from './handlers'
import { page } from './lists'
import { venuesOf } from './rights'

/** People of a venue, newest first: members, visitors, or both. */
export function peopleOf(context: Context, { venues_id, ...params }: Params, isWanted: (person: Member) => boolean) {
  const { db, brand } = context
  const venues = new Set(venuesOf(context, venues_id).map(({ id }) => id))
  const people = db.members
    .filter((person) => person.appid === brand.id && venues.has(person.venues_id) && isWanted(person))
    .sort((one, other) => other.create_time.localeCompare(one.create_time) || other.id - one.id)
  return page(people, params)
}
