import { expect, test, vi } from 'vitest'
import { BookingStatus } from '@/records/booking'
import { cancelBooking } from './bookings'

const sent = vi.hoisted(() => [] as string[])
vi.mock('@/common/request/http.api', () => ({
  api: { orderCancelSign: () => sent.push('sign-in'), orderCancelSubscribe: () => sent.push('booking') },
}))
vi.mock('@/shell/feedback', () => ({ confirm: (_: unknown, send: () => unknown) => send(), toast: { fail: () => {} } }))

test.each([
  [BookingStatus.booked, 5, ['booking']],
  [BookingStatus.signedIn, 5, ['sign-in']],
  [BookingStatus.signedIn, undefined, []],
])('of a booking in state %i, with member %s, %j is cancelled', async (sign, user_id, cancelled) => {
  sent.length = 0
  await cancelBooking({ id: 1, sign, user_id })
  expect(sent).toEqual(cancelled)
})
