import { entry, named, value, type Id } from '../entry'

export const mclassData = {
  Statistics: entry<unknown, { type: Id }>({ method: 'get', url: 'mclass/data', route: [value('type')] }),
  GradeSell: entry<unknown, { type: Id; grade_id: Id }>({
    method: 'get',
    url: 'mclass/data',
    route: [value('type'), named('grade_id')],
  }),
}
