import type { BookingRules } from '@/records/studio'
import { type Db, Refusal } from '../core'

/** Numbers typed into a form are stored as texts. */
const asNumbers = (_: string, value: unknown) =>
  typeof value === 'string' && /^\d+(\.\d+)?$/.test(value) ? Number(value) : value

/** A brand's booking rule. Every brand has them all from its start. */
export function ruleOf<Name extends keyof BookingRules>(db: Db, appid: number, name: Name): BookingRules[Name] {
  const rule = db.bookingRules.find((other) => other.appid === appid && other.name === name)
  if (!rule) throw new Refusal('没有这项预约设置')
  return JSON.parse(rule.content, asNumbers) as BookingRules[Name]
}
