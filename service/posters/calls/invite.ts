import { type Handlers, qrPicture } from '../../core'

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
