import type { BrandEntry } from '@/records/brand'
import type { Flag } from '@/records/common'
import type { MclassStatus } from '@/records/system'
import { areaCodes } from '../area-codes'
import { Refusal } from '../db'
import type { Handlers } from '../handlers'
import { page } from '../lists'
import { venueOf } from '../rights'
import { stamp } from '../sample/svg'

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
}

export const common: Handlers<'common'> = {
  AppInfo: (_, { brand }) => brand,

  VenuesDetail: ({ id }, context) => venueOf(context, id),

  System: (_, { db }) => db.systemInfo,
  Slide: (params, { db }) => page(db.slides, params),
  /** There is never a newer version than the one that this service comes with. */
  OnlineUpdate: () => ({ code: 0, name: '', content: '', type: '', download_url: '' }),
  Error: () => null,
  StoreUserClientId: () => null,
}

export const config: Handlers<'config'> = {
  AreaCode: () => areaCodes(),

  FieldList(params, { db, brand }) {
    return page(
      db.configFields.filter((field) => field.appid === brand.id && field.classify_id === Number(params.classify_id)),
      params,
    )
  },

  PrivateLook({ name }, { db, brand }) {
    const rule = db.bookingRules.find((other) => other.appid === brand.id && other.name === name)
    if (!rule) throw new Refusal('没有这项预约设置')
    return { ...rule, config: JSON.parse(rule.content) }
  },
}

export const card: Handlers<'card'> = {
  Status: (_, { db }) => Object.fromEntries(db.cardStatuses.map((status) => [status.id, status])),
}

const states = (entries: Record<string, [name: string, color: string]>) =>
  Object.fromEntries(
    Object.entries(entries).map(([code, [name, color]]) => [code, { name, image: stamp(name, color), is_filtrate: 1 }]),
  )

const mclassStatus: MclassStatus = {
  class: states({ 0: ['待上课', '#348393'], 2: ['请假', '#d98b2b'], 3: ['已签到', '#5f9a6b'], 4: ['旷课', '#c05656'] }),
  manage: states({
    0: ['待开班', '#7a8fb8'],
    1: ['上课中', '#348393'],
    2: ['已结班', '#9a9a9a'],
    3: ['已退班', '#c05656'],
    4: ['已转班', '#8c78b4'],
  }),
  order: states({
    bb: ['报班', '#348393'],
    xb: ['续班', '#5f9a6b'],
    zb: ['转班', '#8c78b4'],
    tb: ['退班', '#c05656'],
    cb: ['撤班', '#9a9a9a'],
  }),
}

export const mclass: Handlers<'mclass'> = { Status: () => mclassStatus }
