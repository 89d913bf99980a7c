import { entry, named, value } from '../entry'

export const mclassBench = {
  Date: entry({ method: 'get', url: 'mclass/bench', route: [named('date')] }),
  List: entry({ method: 'get', url: '/mclass/bench', route: [named('class_schedule_id')] }),
  ClassInfo: entry({ method: 'get', url: 'mclass/bench/class_info', route: [named('class_schedule_id')] }),
  Info: entry({ method: 'get', url: 'mclass/bench', route: [named('class_schedule_id')] }),
  SignAll: entry({ method: 'post', url: 'mclass/bench/sign_all', route: [named('class_schedule_id')] }),
  Operation: entry({
    method: 'post',
    url: 'mclass/bench/c_operation',
    route: [named('mclass_user_id'), named('class_schedule_id'), named('type')],
  }),
  Task: entry({ method: 'get', url: 'mclass/bench/task', route: [named('class_schedule_id')] }),
  TaskEdit: entry({ method: 'post', url: 'mclass/bench/task', route: [named('class_schedule_id')] }),
  Photo: entry({ method: 'get', url: 'mclass/bench/photo', route: [named('class_schedule_id')] }),
  PhotoEdit: entry({ method: 'post', url: 'mclass/bench/photo', route: [named('class_schedule_id')] }),
  PhotoDel: entry({ method: 'delete', url: 'mclass/bench/photo', route: [value('id')] }),
}
