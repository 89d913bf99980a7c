import { entry, named, value } from '../entry'

export const order = {
  GroupSubscribeInfo: entry({ method: 'get', url: 'workbench/group', route: [value('id')] }),
  CancelSign: entry({ method: 'put', url: 'workbench/cancel_sign', route: [value('id'), named('user_id')] }),
  GroupSubscribeList: entry({ method: 'get', url: 'course/group/class_schedule_id', route: [value('id')] }),
  GroupQueueList: entry({ method: 'get', url: '/course/group_queue/class_schedule_id', route: [value('id')] }),
  GroupQueueSequence: entry({ method: 'put', url: 'course/group_queue_sequence/class_schedule_id', route: [value('id')] }),
  PrivateSubscribeInfo: entry({
    method: 'get',
    url: 'workbench/private/',
    route: [named('store_user_id'), named('venues_id'), named('date')],
  }),
  PrivateSubscribeList: entry({ method: 'get', url: 'course/private', route: [named('store_user_id'), named('date')] }),
  SubscribeValidate: entry({ method: 'post', url: 'workbench/subscribe_validate', route: [named('user_id')] }),
  Subscribe: entry({ method: 'post', url: '/workbench/subscribe', route: [named('user_id')] }),
  CancelSubscribe: entry({ method: 'put', url: 'workbench/cancel_subscribe', route: [value('id')] }),
  SignIn: entry<null>({ method: 'put', url: '/workbench/sign_in', route: [value('id'), named('user_id')] }),
  SignInList: entry({ method: 'get', url: 'course/stay_sign_in_list', route: [named('venues_id'), named('random_number')] }),
  OneSign: entry({ method: 'put', url: 'workbench/sign_ins', route: [value('class_schedule_id')] }),
  AllOrder: entry({ method: 'get', url: 'user', route: [value('id'), value('order')] }),
  SubscribeInfo: entry({ method: 'get', url: 'course/subscribe', route: [value('id')] }),
}
