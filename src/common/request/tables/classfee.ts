import { entry, named, value, type Id } from '../entry'

export const classfee = {
  List: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'class_fee', route: [named('venues_id')] }),
  Add: entry({ method: 'post', url: 'class_fee' }),
  Info: entry<unknown, { course_id: Id }>({ method: 'get', url: 'class_fee', route: [named('course_id')] }),
  Edit: entry<unknown, { id: Id }>({ method: 'put', url: 'class_fee', route: [value('id')] }),
  BatEdit: entry<unknown, { batch_update: Id; course_id: Id }>({
    method: 'put',
    url: 'class_fee',
    route: [value('batch_update'), named('course_id')],
  }),
}
