import { type Handlers, page } from '../../core'
import { bookingRow } from '../rows'

export const coursesubscribe: Handlers<'coursesubscribe'> = {
  /** A member's or a card's classes at all venues of the brand, the latest first. */
  List(params, { db, brand, now }) {
    const venues = new Set(db.venues.filter(({ appid }) => appid === brand.id).map(({ id }) => id))
    const bookings = db.bookings
      .filter(({ venues_id }) => venues.has(venues_id))
      .sort((one, other) => other.subscribe_time - one.subscribe_time || other.id - one.id)
    return page(bookings, params, { show: (booking) => bookingRow(db, booking, now) })
  },
}
