import type { Handlers } from '../handlers'

export const sms: Handlers<'sms'> = {
  allowance(_, { db, brand }) {
    const allowance = db.smsAllowances.find(({ appid }) => appid === brand.id)
    return allowance ?? { appid: brand.id, sms_balance: 0, sms_internation_balance: 0, sms_count: 0 }
  },
}
