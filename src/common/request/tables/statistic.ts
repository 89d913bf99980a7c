import { download, entry, named, type Id } from '../entry'

export const statistic = {
  Card: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'user_membership_card/statistic', route: [named('venues_id')] }),
  Course: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'course_subscribe/statistic', route: [named('venues_id')] }),
  Convention: entry({ method: 'get', url: 'ranking/subscribe' }),
  Cards: entry({ method: 'get', url: 'ranking/card_consume' }),
  Hot: entry({ method: 'get', url: 'ranking/hot_course' }),
  Integral: entry({ method: 'get', url: 'ranking/integral' }),
  CardMStatic: entry({ method: 'get', url: 'user_membership_card/change_record/data' }),
  ExCardMStatic: download({ url: 'user_membership_card/change_record/data' }),
  ExCourse: download<{ venues_id: Id }>({ url: 'course_subscribe/statistic_export', route: [named('venues_id')] }),
}
