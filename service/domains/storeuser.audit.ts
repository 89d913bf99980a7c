import { approveJoin, refuseJoin } from '../applications'
import { Refusal } from '../db'
import type { Context, Handlers } from '../handlers'
import { find, page } from '../lists'

const pending = ({ studio, brand }: Context) =>
  studio.joinRequests.filter(({ appid, audit_status }) => appid === brand.id && !audit_status)

const requestOf = (context: Context, id: unknown) => {
  const request = find(context.studio.joinRequests, id, '申请不存在')
  if (request.appid !== context.brand.id) throw new Refusal('申请不存在')
  return request
}

export const storeuser: Handlers<'storeuser'> = {
  /** The user's own requests to join a brand, as the venue chooser shows them. */
  Approve: (_, { db, studio, account }) =>
    studio.joinRequests
      .filter((request) => request.account_id === account.id && !request.is_read)
      .map(({ id, audit_status, audit_notice, appid }) => {
        const brand = db.brands.find((other) => other.id === appid)
        return { id, audit_status, audit_notice, app: { name: brand?.name ?? '', logo: brand?.logo ?? '' } }
      }),

  Read({ id }, { studio, account }) {
    const request = find(studio.joinRequests, id, '申请不存在')
    if (request.account_id !== account.id) throw new Refusal('申请不存在')
    request.is_read = true
    return null
  },

  NoPassNumber: (_, context) => ({ pending: pending(context).length }),
  AuditList: (params, context) => page(pending(context), params),
  AuditInfo: ({ id }, context) => requestOf(context, id),

  Audit({ id, audit_status, audit_notice, is_group, is_private, employee }, context) {
    context.demand('s_store_user_audit')
    const { db, studio, brand, now, reply } = context
    const request = requestOf(context, id)
    if (Number(audit_status) === 2) refuseJoin(studio, request, String(audit_notice ?? '').slice(0, 200), now)
    else {
      const jobs = (Array.isArray(employee) ? employee : []) as Record<string, unknown>[]
      const terms = jobs.map((job) => {
        const venue = find(db.venues, job.venues_id, '场馆不存在')
        const role = find(db.roles, job.role_id, '角色不存在')
        if (venue.appid !== brand.id || role.appid !== brand.id) throw new Refusal('场馆或角色不属于本品牌')
        return { venues_id: venue.id, role_id: role.id, part_time: Number(job.part_time) ? (1 as const) : (0 as const) }
      })
      const flag = (value: unknown) => (Number(value) ? 1 : 0)
      approveJoin(studio, request, { is_group: flag(is_group), is_private: flag(is_private), employee: terms }, now)
    }
    return reply('操作成功', null)
  },
}
