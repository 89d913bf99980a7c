import type { AccessNode } from '@/records/role'
import type { Brand } from '@/records/brand'
import type { Staff, StaffAccount } from '@/records/staff'
import type { Venue } from '@/records/venue'
import { Refusal, type Db } from './db'
import type { Context } from './handlers'
import { find } from './lists'

/** Where a call is made from: a venue, or a whole brand. */
export interface Place {
  brand: Brand
  staff: Staff
  venue?: Venue
}

/** Reads the venue headers; -1 stands for all venues of the brand. Refuses whoever doesn't work there. */
export function placeOf(db: Db, account: StaffAccount, appid: number, venues_id: number): Place {
  const brand = db.brands.find(({ id }) => id === appid)
  const staff = db.staff.find((person) => person.appid === appid && person.account_id === account.id)
  const venue = db.venues.find(({ id }) => id === venues_id)
  if (!brand || brand.is_disable) throw new Refusal('该品牌已停用，请重新选择场馆', 601)
  const isKnown = venues_id === -1 || venue?.appid === appid
  if (!staff || staff.is_disable || !isKnown || !worksAt(db, staff, venue))
    throw new Refusal('您已无权操作该场馆，请重新选择', 601)
  return { brand, staff, venue }
}

/** Part-timers teach, but don't log in. */
const jobsOf = (db: Db, staff: Staff, venue?: Venue) =>
  db.employments.filter(
    (job) => job.store_user_id === staff.id && job.state === 1 && job.part_time === 0 && (!venue || job.venues_id === venue.id),
  )

const worksAt = (db: Db, staff: Staff, venue?: Venue) => Boolean(staff.is_super) || jobsOf(db, staff, venue).length > 0

/** The part of the access tree that a person's roles grant. */
export function accessOf(db: Db, { staff, venue }: Omit<Place, 'brand'>): AccessNode[] {
  if (staff.is_super) return db.accessTree
  const roles = new Set(jobsOf(db, staff, venue).map(({ role_id }) => role_id))
  const granted = new Set(db.roles.flatMap((role) => (roles.has(role.id) ? role.access_id.split(',').map(Number) : [])))
  const prune = (nodes: AccessNode[]): AccessNode[] =>
    nodes.filter(({ id }) => granted.has(id)).map((node) => ({ ...node, children: prune(node.children) }))
  return prune(db.accessTree)
}

export const hasCode = (nodes: AccessNode[], code: string): boolean =>
  nodes.some((node) => node.name === code || hasCode(node.children, code))

/** The venue that a call names, which must be one of the caller's brand. */
export function venueOf({ db, brand }: Context, id: unknown): Venue {
  const venue = find(db.venues, id, '场馆不存在')
  if (venue.appid !== brand.id) throw new Refusal('场馆不存在')
  return venue
}
