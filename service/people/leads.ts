import type { Lead, LeadRow, LeadSettings, LeadTalk, LeadTalkRow } from '@/records/lead'
import { byId, type Context, type Db, listOf, type Params, recordOf, staffBrief } from '../core'

export const leadOf = (context: Context, key: unknown) => recordOf(context, context.db.leads, key, '客户不存在')

export function leadRow({ db }: Context, lead: Lead): LeadRow {
  const venue = byId(db.venues, lead.venues_id)
  return {
    ...lead,
    store_user: staffBrief(db, lead.store_user_id, lead.venues_id),
    venues: venue && { id: venue.id, name: venue.name },
  }
}

export function leadTalkRow(context: Context, talk: LeadTalk): LeadTalkRow {
  const lead = byId(context.db.leads, talk.inquire_user_id)
  return {
    ...talk,
    inquire_user: lead && leadRow(context, lead),
    store_user: staffBrief(context.db, talk.store_user_id, talk.venues_id),
  }
}

/** A page of leads for a list; with a `query` alone, all that match it, for an export. */
export const leadsOf = (context: Context, params: Params) =>
  listOf(context, params, context.db.leads, { show: (lead) => leadRow(context, lead) })

export function leadTalksOf(context: Context, { inquire_user_id, ...params }: Params) {
  const { leads, leadTalks } = context.db
  const lead = inquire_user_id ? leadOf(context, inquire_user_id) : undefined
  const leadOfTalk = (talk: LeadTalk) => byId(leads, talk.inquire_user_id)
  return listOf(context, params, lead ? leadTalks.filter((talk) => talk.inquire_user_id === lead.id) : leadTalks, {
    show: (talk) => leadTalkRow(context, talk),
    filterFields: { name: (talk) => leadOfTalk(talk)?.name, phone: (talk) => leadOfTalk(talk)?.phone },
  })
}

export const leadSettingsOf = (db: Db, venues_id: number): LeadSettings =>
  db.leadSettings[venues_id] ?? { label: '', sms_inquire: 0, sms_inquire_assign: 0, app: 0 }
