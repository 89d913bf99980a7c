import type { BookingRule, BookingRules } from '@/records/studio'
import { entry, named, value, type Id } from '../entry'

export const agenda = {
  Expire: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'user_membership_card/expire', route: [named('venues_id')] }),
  Birthday_remind: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'user/birthday_remind', route: [named('venues_id')] }),
  Limit: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'user_membership_card/limit', route: [named('venues_id')] }),
  Not_class: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'user/not_class', route: [named('venues_id')] }),
  Souvenir_remind: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'user/souvenir_remind', route: [named('venues_id')] }),
  Open: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'user_membership_card/open', route: [named('venues_id')] }),
  Leave_expire: entry<unknown, { venues_id: Id }>({
    method: 'get',
    url: 'user_membership_card/leave_expire',
    route: [named('venues_id')],
  }),
  /** The brand's booking rules as records, and by name with their content read. */
  Course_subscribe_setting: entry<{ list: BookingRule[]; res: BookingRules }>({
    method: 'get',
    url: 'course_subscribe_setting',
  }),
  /** Takes the list of the rules that change; the others stay. */
  Put_course_subscribe_setting: entry<null, Pick<BookingRule, 'name' | 'content'>[]>({
    method: 'put',
    url: 'course_subscribe_setting',
  }),
  Get_special_config: entry<unknown, { name: string }>({ method: 'get', url: 'special_config', route: [value('name')] }),
  Put_special_config: entry<unknown, { name: string }>({ method: 'put', url: 'special_config', route: [value('name')] }),
  Remind_setting: entry({ method: 'get', url: 'remind_setting' }),
  Put_remind_setting: entry<unknown, { remind_id: Id }>({ method: 'put', url: 'remind_setting', route: [value('remind_id')] }),
  Side_template: entry({ method: 'get', url: 'side_template' }),
  Add_side_template: entry({ method: 'post', url: 'side_template' }),
  Edit_side_template: entry<unknown, { template_id: Id }>({ method: 'put', url: 'side_template', route: [value('template_id')] }),
  Del_side_template: entry<unknown, { template_id: Id }>({
    method: 'delete',
    url: 'side_template',
    route: [value('template_id')],
  }),
}
