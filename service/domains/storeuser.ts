import type { Handlers } from '../handlers'
import { page } from '../lists'

export const storeuser: Handlers<'storeuser'> = {
  List: (params, { db, brand }) =>
    page(
      db.staff.filter(({ appid }) => appid === brand.id),
      params,
    ),
}
