import { type Handlers, venueOf } from '../../core'
import { venueCodes } from '../codes'

export const common: Handlers<'common'> = {
  QrCode: (params, context) => venueCodes(context, venueOf(context, params.venues_id), 'sign'),

  RefreshQrcode(params, context) {
    context.demandAccess('s_workbench_sign_refresh')
    const { signCodes } = context.db
    const { id } = venueOf(context, params.venues_id)
    signCodes[id] = (signCodes[id] ?? 0) + 1
    return context.reply('刷新成功', null)
  },
}

export const inquireConfig: Handlers<'inquireConfig'> = {
  Qrcode: (params, context) => venueCodes(context, venueOf(context, params.venues_id), 'inquire'),
}
