import type { Member } from '@/records/member'
import type { Context, Handlers, Params } from '../handlers'
import { find, page } from '../lists'
import { venueOf } from '../rights'
import { cardRow, courseRow } from '../rows'

/** People of a venue, newest first: members, visitors, or both. */
function peopleOf(context: Context, { venues_id, ...params }: Params, isWanted: (person: Member) => boolean) {
  const { db, brand, venue } = context
  const place = venues_id ? venueOf(context, venues_id) : venue
  const people = db.members
    .filter((person) => person.appid === brand.id && (!place || person.venues_id === place.id) && isWanted(person))
    .sort((one, other) => other.create_time.localeCompare(one.create_time) || other.id - one.id)
  return page(people, params)
}

export const user: Handlers<'user'> = {
  /** `type` "visitor" and "all" widen the members' list for the pickers. */
  MemberList: ({ type, ...params }, context) =>
    peopleOf(context, params, ({ is_membership }) => type === 'all' || !is_membership === (type === 'visitor')),

  Info({ id }, { db, brand }) {
    return find(
      db.members.filter(({ appid }) => appid === brand.id),
      id,
      '会员不存在',
    )
  },

  VipCardList({ venues_id, ...params }, context) {
    const { db, now } = context
    const venue = venueOf(context, venues_id)
    const cards = db.memberCards.filter((card) => card.venues_id === venue.id && !card.delete_time)
    return page(
      cards.map((card) => cardRow(db, card, now)),
      params,
    )
  },
}

export const visitor: Handlers<'visitor'> = {
  List: (params, context) => peopleOf(context, params, ({ is_membership }) => !is_membership),
}

export const card: Handlers<'card'> = {
  List({ venues_id, ...params }, context) {
    const venue = venueOf(context, venues_id)
    const types = context.db.cardTypes.filter(
      (type) => type.venues_id === venue.id || (type.venues_id === -1 && type.appid === venue.appid),
    )
    return page(types, params)
  },
}

export const course: Handlers<'course'> = {
  List({ venues_id, ...params }, context) {
    const { db } = context
    const venue = venueOf(context, venues_id)
    const courses = db.courses.filter((course) => course.venues_id === venue.id)
    return page(
      courses.map((course) => courseRow(db, course)),
      params,
    )
  },

  /** Everybody who works or worked at the venue; `type` 0 teaches groups, 1 in private. */
  Coach({ venues_id, type, ...params }, context) {
    const { db } = context
    const venue = venueOf(context, venues_id)
    const rows = db.staff.flatMap((person) => {
      const job = db.employments.find((other) => other.store_user_id === person.id && other.venues_id === venue.id)
      if (!job && !(person.is_super && person.appid === venue.appid)) return []
      if ((String(type) === '0' && !person.is_group) || (String(type) === '1' && !person.is_private)) return []
      return [{ ...person, role_info: { state: job?.state ?? 1, part_time: job?.part_time ?? 0 } }]
    })
    return page(rows, params)
  },
}

export const storeuser: Handlers<'storeuser'> = {
  List: (params, { db, brand }) =>
    page(
      db.staff.filter(({ appid }) => appid === brand.id),
      params,
    ),
}

/** The sample sells no combos yet, and runs no term classes. */
export const marketing: Handlers<'marketing'> = { MixList: (params) => page([], params) }
export const mclass: Handlers<'mclass'> = { List: (params) => page([], params) }
