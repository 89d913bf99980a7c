import type { QrCodes } from '@/records/system'
import { type Context, type Handlers, qrPicture, venueOf } from '../../core'

/** The codes of a venue. A renewed one has another number, and the old one leads nowhere. */
const codesOf = ({ brand }: Context, venue: { id: number }, purpose: string, turn = 0): QrCodes => {
  const to = (channel: string) => qrPicture(`https://studio.example/${channel}/${purpose}/${venue.id}/${turn}`)
  const douyin_path = brand.douyin_path && to('short-video')
  return { program_path: to('mini'), base_path: to('venue'), douyin_path, wechat_path: to('web') }
}

export const common: Handlers<'common'> = {
  QrCode(params, context) {
    const venue = venueOf(context, params.venues_id)
    return codesOf(context, venue, 'sign', context.db.signCodes[venue.id])
  },

  RefreshQrcode(params, context) {
    context.demand('s_workbench_sign_refresh')
    const { signCodes } = context.db
    const { id } = venueOf(context, params.venues_id)
    signCodes[id] = (signCodes[id] ?? 0) + 1
    return context.reply('刷新成功', null)
  },
}

export const inquireConfig: Handlers<'inquireConfig'> = {
  Qrcode: (params, context) => codesOf(context, venueOf(context, params.venues_id), 'inquire'),
}
