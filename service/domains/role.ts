import type { Handlers } from '../handlers'
import { page } from '../lists'

export const role: Handlers<'role'> = {
  List: (params, { db, brand }) =>
    page(
      db.roles.filter(({ appid }) => appid === brand.id),
      params,
    ),
}

export const venues: Handlers<'venues'> = {
  /** Any venue can give any role of the brand. */
  RoleAllList(_, { db, brand }) {
    const role = db.roles.filter(({ appid }) => appid === brand.id)
    return db.venues.filter(({ appid }) => appid === brand.id).map(({ id, name }) => ({ id, name, role }))
  },
}
