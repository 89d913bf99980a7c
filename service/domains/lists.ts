import type { Course } from '@/records/course'
import type { Member } from '@/records/member'
import type { Db } from '../db'
import type { Context, Handlers, Params } from '../handlers'
import { find, page } from '../lists'
import { listOf, venueOf } from '../rights'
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

  VipCardList(params, context) {
    const { db, now } = context
    const cards = db.memberCards.filter((card) => !card.delete_time)
    return listOf(
      context,
      params,
      cards.map((card) => cardRow(db, card, now)),
    )
  },
}

export const visitor: Handlers<'visitor'> = {
  List: (params, context) => peopleOf(context, params, ({ is_membership }) => !is_membership),
}

export const card: Handlers<'card'> = {
  /** The venue's own and those for every venue; -1 gives all of the brand to whoever is at brand level. */
  List({ venues_id, ...params }, context) {
    const { db, brand, venue: here } = context
    const venue = Number(venues_id) === -1 && !here ? undefined : venueOf(context, venues_id)
    const types = db.cardTypes.filter(
      (type) => type.appid === brand.id && (!venue || type.venues_id === venue.id || type.venues_id === -1),
    )
    return page(types, params)
  },
}

const courseRows = (db: Db, courses: Course[]) => courses.map((course) => courseRow(db, course))

export const course: Handlers<'course'> = {
  List: (params, context) => listOf(context, params, courseRows(context.db, context.db.courses)),

  /** Everybody who works or worked at the venue; `type` 0 teaches groups, 1 in private. */
  Coach({ venues_id, type, ...params }, context) {
    const { db } = context
    const venue = venueOf(context, venues_id)
    const rows = db.staff.flatMap((person) => {
      const jobs = db.employments.filter((job) => job.store_user_id === person.id && job.venues_id === venue.id)
      const job = jobs.find(({ state }) => state) ?? jobs[0]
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

export const marketing: Handlers<'marketing'> = {
  MixList: (params, context) => listOf(context, params, context.db.cardCombos),
}

export const mclass: Handlers<'mclass'> = {
  List: (params, context) => listOf(context, params, context.db.termClasses),
}

export const mclassCourse: Handlers<'mclassCourse'> = {
  List: (params, context) => listOf(context, params, courseRows(context.db, context.db.termCourses)),
}
