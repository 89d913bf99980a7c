import type { BookingRow } from '@/records/booking'
import type { ClassScheduleInfo } from '@/records/class-schedule'
import type { Paged } from '@/records/common'
import type { CoachDay } from '@/records/staff'
import { entry, named, value } from '../entry'

export const order = {
  GroupSubscribeInfo: entry<ClassScheduleInfo>({ method: 'get', url: 'workbench/group', route: [value('id')] }),
  CancelSign: entry<null>({ method: 'put', url: 'workbench/cancel_sign', route: [value('id'), named('user_id')] }),
  GroupSubscribeList: entry<Paged<BookingRow>>({ method: 'get', url: 'course/group/class_schedule_id', route: [value('id')] }),
  GroupQueueList: entry<BookingRow[]>({ method: 'get', url: '/course/group_queue/class_schedule_id', route: [value('id')] }),
  GroupQueueSequence: entry<null>({ method: 'put', url: 'course/group_queue_sequence/class_schedule_id', route: [value('id')] }),
  PrivateSubscribeInfo: entry<CoachDay>({
    method: 'get',
    url: 'workbench/private/',
    route: [named('store_user_id'), named('venues_id'), named('date')],
  }),
  PrivateSubscribeList: entry<Paged<BookingRow>>({
    method: 'get',
    url: 'course/private',
    route: [named('store_user_id'), named('date')],
  }),
  SubscribeValidate: entry<{ msg: string } | null>({
    method: 'post',
    url: 'workbench/subscribe_validate',
    route: [named('user_id')],
  }),
  Subscribe: entry<null>({ method: 'post', url: '/workbench/subscribe', route: [named('user_id')] }),
  CancelSubscribe: entry<null>({ method: 'put', url: 'workbench/cancel_subscribe', route: [value('id')] }),
  SignIn: entry<null>({ method: 'put', url: '/workbench/sign_in', route: [value('id'), named('user_id')] }),
  SignInList: entry({ method: 'get', url: 'course/stay_sign_in_list', route: [named('venues_id'), named('random_number')] }),
  OneSign: entry<null>({ method: 'put', url: 'workbench/sign_ins', route: [value('class_schedule_id')] }),
  AllOrder: entry({ method: 'get', url: 'user', route: [value('id'), value('order')] }),
  SubscribeInfo: entry<BookingRow>({ method: 'get', url: 'course/subscribe', route: [value('id')] }),
}
