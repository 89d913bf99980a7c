import { areaCodes } from '../area-codes'
import type { Handlers } from '../handlers'
import { page } from '../lists'
import { ruleOf } from '../rules'

export const config: Handlers<'config'> = {
  Share: (_, { db }) => db.shareInfo,
  AreaCode: () => areaCodes(),

  FieldList(params, { db, brand }) {
    return page(
      db.configFields.filter((field) => field.appid === brand.id && field.classify_id === Number(params.classify_id)),
      params,
    )
  },

  PrivateLook: (_, { db, brand }) => ({ config: ruleOf(db, brand.id, 'private_subscribe') }),
}
