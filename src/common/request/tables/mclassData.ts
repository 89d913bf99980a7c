import { entry, named, value } from '../entry'

export const mclassData = {
  Statistics: entry({ method: 'get', url: 'mclass/data', route: [value('type')] }),
  GradeSell: entry({ method: 'get', url: 'mclass/data', route: [value('type'), named('grade_id')] }),
}
