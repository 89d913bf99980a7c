import type { BookingRow } from '@/records/booking'
import type { Paged } from '@/records/common'
import { entry, named, type Id, type ListParams } from '../entry'

export const coursesubscribe = {
  /** Bookings of any class; `query` names the member or the card. */
  List: entry<Paged<BookingRow>, ListParams>({ method: 'get', url: 'course_subscribe' }),
  GroupList: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'course_subscribe/group', route: [named('venues_id')] }),
  PrivateList: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'course_subscribe/private', route: [named('venues_id')] }),
  FineList: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'course_subscribe/fine', route: [named('venues_id')] }),
}
