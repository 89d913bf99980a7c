import type { Flag } from '@/records/common'
import type { Invitations, ReferralScheme, ReferralTotals, ReferralWallet, ReferralWithdrawal } from '@/records/referral'
import { entry, type ListParams } from '../entry'

export const invite = {
  details: entry<ReferralScheme>({ method: 'get', url: 'system_activity/2' }),
  statistics: entry<ReferralTotals>({ method: 'get', url: 'invite/statistic' }),
  info: entry<Invitations, ListParams & { finished: Flag }>({ method: 'get', url: 'invite/invite_record' }),
  detail: entry<ReferralWallet>({ method: 'get', url: 'invite/withdraw_details' }),
  withdraw: entry<null, ReferralWithdrawal>({ method: 'put', url: 'invite/withdraw' }),
}
