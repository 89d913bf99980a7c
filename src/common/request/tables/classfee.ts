import { entry, named, value } from '../entry'

export const classfee = {
  List: entry({ method: 'get', url: 'class_fee', route: [named('venues_id')] }),
  Add: entry({ method: 'post', url: 'class_fee' }),
  Info: entry({ method: 'get', url: 'class_fee', route: [named('course_id')] }),
  Edit: entry({ method: 'put', url: 'class_fee', route: [value('id')] }),
  BatEdit: entry({ method: 'put', url: 'class_fee', route: [value('batch_update'), named('course_id')] }),
}
