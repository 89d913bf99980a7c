import { BookingPayment } from '@/records/booking'
import type { Db } from '../core'
import { PAID_ONLINE } from '../money/wallet'
import type { Sum } from '../statistics/money'
import { holdsPlace } from './rows'

/** Bookings that were paid online. What was paid for a cancelled one is given back by hand. */
export const income = ({ bookings }: Db): Sum[] =>
  bookings
    .filter((booking) => booking.order_type === BookingPayment.online && holdsPlace(booking))
    .map(({ venues_id, create_time, pay_price, user_id }) => ({
      kind: 'booking',
      venues_id,
      time: create_time,
      amount: pay_price,
      payment_method_id: PAID_ONLINE,
      user_id,
    }))
