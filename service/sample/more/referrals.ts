import { type Invitation, PayoutStatus } from '@/records/referral'
import { dayAt, type Sample, timeText } from '../../core'
import { table } from '../table'

export interface StoredInvitation extends Invitation {
  id: number
  /** The login that has invited the studio. */
  account: number
  /** When the studio has bought a plan; empty before. */
  paid_time: string
}

export interface StoredWithdrawal {
  id: number
  account: number
  amount: number
  status: number
  time: string
}

declare module '../../core/db' {
  interface MoreRecords {
    invitations: StoredInvitation[]
    referralWithdrawals: StoredWithdrawal[]
  }
}

const finished = table<'name' | 'cashback' | 'offline' | 'day'>(`
  name | cashback | offline | day
  云栖瑜伽生活馆 | 300 | 0 | 12
  山月普拉提 | 500 | 0 | 26
  一苇瑜伽（钱江新城店） | 300 | 1 | 48
  初禾瑜伽 | 300 | 0 | 75
  半亩花田女子瑜伽与形体管理工作室 | 500 | 0 | 103
`)

const places = ['城西', '河坊', '良渚', '闲林', '临平', '下沙', '富阳', '萧山']
const names = ['沐光瑜伽', '静水普拉提', '空山瑜伽', '拾光身心馆']

/** The sample's first login, 沈若岚's, has invited many studios, the others none. */
export const records: Sample<'invitations' | 'referralWithdrawals'> = {
  invitations(_, now) {
    const open = names.flatMap((name, row) => places.map((place, column) => ({ name: place + name, day: row * 8 + column })))
    const all = [...open.map((studio) => ({ ...studio, cashback: '0', offline: '0' })), ...finished]
    return all
      .map(({ name, cashback, offline, day }, index) => ({
        id: index + 1,
        account: 1,
        invited_store_user_app: name,
        type: index % 3 ? '链接邀请' : '二维码邀请',
        cashback: Number(cashback),
        is_offline: offline === '1' ? (1 as const) : (0 as const),
        invite_time: timeText(dayAt(now, -Number(day) - 3, 620 + index)),
        paid_time: cashback === '0' ? '' : timeText(dayAt(now, -Number(day), 900)),
      }))
      .sort((one, other) => other.invite_time.localeCompare(one.invite_time))
  },

  referralWithdrawals: (_, now) => [
    { id: 2, account: 1, amount: 300, status: PayoutStatus.failed, time: timeText(dayAt(now, -20, 700)) },
    { id: 1, account: 1, amount: 800, status: PayoutStatus.paid, time: timeText(dayAt(now, -40, 640)) },
  ],
}
