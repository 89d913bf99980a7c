import type { Handlers } from '../handlers'
import { find } from '../lists'
import { peopleOf } from '../people'

export const user: Handlers<'user'> = {
  /** `type` "visitor" and "all" widen the members' list for the pickers. */
  MemberList: ({ type, ...params }, context) =>
    peopleOf(context, params, ({ is_membership }) => type === 'all' || !is_membership === (type === 'visitor')),

  Info: (params, { db, brand }) =>
    find(
      db.members.filter(({ appid }) => appid === brand.id),
      params.id,
      '会员不存在',
    ),
}
