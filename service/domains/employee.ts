import type { BrandEntry } from '@/records/brand'
import type { Flag } from '@/records/common'
import { slotsOf } from '../free-time'
import type { Handlers } from '../handlers'
import { venueOf } from '../rights'

export const employee: Handlers<'employee'> = {
  /** Every venue where the user has worked; the chooser greys those that are over. */
  Venues: (_, { db, account }) =>
    db.staff
      .filter((person) => person.account_id === account.id && !person.is_disable)
      .flatMap((person): BrandEntry[] => {
        const brand = db.brands.find(({ id }) => id === person.appid)
        if (!brand) return []
        const jobs = db.employments.filter((job) => job.store_user_id === person.id)
        const venues = db.venues.flatMap(({ id, appid, name, update_time }) => {
          const here = jobs.filter((job) => job.venues_id === id)
          if (appid !== brand.id || (!here.length && !person.is_super)) return []
          const current = here.filter((job) => job.state)
          const state: Flag = person.is_super || current.length ? 1 : 0
          const part_time: Flag = !person.is_super && current.length && current.every((job) => job.part_time) ? 1 : 0
          return [{ id, name, update_time, role: { state, part_time } }]
        })
        return [
          { id: brand.id, name: brand.name, logo: brand.logo, is_super: person.is_super, is_disable: brand.is_disable, venues },
        ]
      }),

  SubscribeTimeQuantum({ id, venues_id, date, course_id }, context) {
    const { db, now } = context
    const course = db.courses.find((other) => other.id === Number(course_id))
    return slotsOf(db, venueOf(context, venues_id), Number(id), String(date), course, now)
  },
}
