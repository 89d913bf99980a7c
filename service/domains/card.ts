import type { Handlers } from '../handlers'
import { page } from '../lists'
import { venueOf } from '../rights'

export const card: Handlers<'card'> = {
  Status: (_, { db }) => Object.fromEntries(db.cardStatuses.map((status) => [status.id, status])),

  /** The venue's own and those for every venue; -1 gives all of the brand to whoever is at brand level. */
  List({ venues_id, ...params }, context) {
    const { db, brand, venue: here } = context
    const venue = Number(venues_id) === -1 && !here ? undefined : venueOf(context, venues_id)
    const types = db.cardTypes.filter(
      (type) => type.appid === brand.id && (!venue || type.venues_id === venue.id || type.venues_id === -1),
    )
    return page(types, params)
  },
}
