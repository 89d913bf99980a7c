import dayjs from 'dayjs'
import type { MemberCard } from '@/records/member-card'
import type { Handlers } from '../handlers'
import { find, page } from '../lists'
import { qrPicture } from '../picture'
import { venueOf } from '../rights'
import { holdsPlace, people } from '../rows'

const sales = (cards: MemberCard[]) => ({
  total: cards.length,
  money: cards.reduce((sum, { actual_amount }) => sum + actual_amount, 0),
})

export const common: Handlers<'common'> = {
  /** A venue's figures of today or of this month: cards sold, new people, and those who are booked. */
  Operate({ venues_id, dateType }, context) {
    const { db, now } = context
    const venue = venueOf(context, venues_id)
    const period = dayjs(now).format(dateType === 'month' ? 'YYYY-MM' : 'YYYY-MM-DD')
    const isNew = (record: { venues_id: number; create_time: string }) =>
      record.venues_id === venue.id && record.create_time.startsWith(period)
    const sold = db.memberCards.filter(isNew)
    const joined = db.members.filter(isNew)
    const booked = db.bookings.filter(
      (booking) =>
        booking.venues_id === venue.id &&
        holdsPlace(booking) &&
        dayjs.unix(booking.subscribe_time).format('YYYY-MM-DD').startsWith(period),
    )
    return {
      online: sales(sold.filter(({ channel }) => channel)),
      venues: sales(sold.filter(({ channel }) => !channel)),
      user: joined.filter(({ is_membership }) => is_membership).length,
      visitor: joined.filter(({ is_membership }) => !is_membership).length,
      group: people(booked.filter(({ type }) => type !== 1)),
      private: people(booked.filter(({ type }) => type === 1)),
    }
  },

  SysNoticeList: (params, { db }) => page(db.systemNotices, params),
  SysNotice: ({ id }, { db }) => find(db.systemNotices, id, '消息不存在'),
}

export const config: Handlers<'config'> = { Share: (_, { db }) => db.shareInfo }

export const sms: Handlers<'sms'> = {
  allowance(_, { db, brand }) {
    const allowance = db.smsAllowances.find(({ appid }) => appid === brand.id)
    return allowance ?? { appid: brand.id, sms_balance: 0, sms_internation_balance: 0, sms_count: 0 }
  },
}

const inviteUrl = 'https://studio.example/invite'

/** Studios that invite others. Nobody has done so yet. */
export const invite: Handlers<'invite'> = {
  details: () => ({
    is_hidden: 0,
    cashback_max: 500,
    activity_rule: [
      { plan_name: '一年套餐', cashback: 300 },
      { plan_name: '三年套餐', cashback: 500 },
    ],
    activity_data: { entrance_img: 'pictures/slide-2.jpg' },
    invite_qr_code: qrPicture(inviteUrl),
    invite_url: inviteUrl,
  }),
  detail: (_, { account: { phone, area_code } }) => ({
    available_cashback: 0,
    phone,
    area_code,
    wallet_info: { withdraw_wechat_info: null },
    records: [],
  }),
}

export const help: Handlers<'help'> = {
  /** Whoever has worked here for a week knows their way. */
  GuideInit: (_, { staff, now }) => ({ study: dayjs(now).diff(staff.create_time.replaceAll('-', '/'), 'day') > 7 ? 1 : 0 }),
}

/** The sample's members haven't reviewed anything yet. */
export const evaluation: Handlers<'evaluation'> = { UnRead: () => ({ count: 0 }) }
