import { entry, named, value } from '../entry'

export const agenda = {
  Expire: entry({ method: 'get', url: 'user_membership_card/expire', route: [named('venues_id')] }),
  Birthday_remind: entry({ method: 'get', url: 'user/birthday_remind', route: [named('venues_id')] }),
  Limit: entry({ method: 'get', url: 'user_membership_card/limit', route: [named('venues_id')] }),
  Not_class: entry({ method: 'get', url: 'user/not_class', route: [named('venues_id')] }),
  Souvenir_remind: entry({ method: 'get', url: 'user/souvenir_remind', route: [named('venues_id')] }),
  Open: entry({ method: 'get', url: 'user_membership_card/open', route: [named('venues_id')] }),
  Leave_expire: entry({ method: 'get', url: 'user_membership_card/leave_expire', route: [named('venues_id')] }),
  Course_subscribe_setting: entry({ method: 'get', url: 'course_subscribe_setting' }),
  Put_course_subscribe_setting: entry({ method: 'put', url: 'course_subscribe_setting' }),
  Get_special_config: entry({ method: 'get', url: 'special_config', route: [value('name')] }),
  Put_special_config: entry({ method: 'put', url: 'special_config', route: [value('name')] }),
  Remind_setting: entry({ method: 'get', url: 'remind_setting' }),
  Put_remind_setting: entry({ method: 'put', url: 'remind_setting', route: [value('remind_id')] }),
  Side_template: entry({ method: 'get', url: 'side_template' }),
  Add_side_template: entry({ method: 'post', url: 'side_template' }),
  Edit_side_template: entry({ method: 'put', url: 'side_template', route: [value('template_id')] }),
  Del_side_template: entry({ method: 'delete', url: 'side_template', route: [value('template_id')] }),
}
