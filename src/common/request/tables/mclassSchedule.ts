import { entry, named, value } from '../entry'

export const mclassSchedule = {
  List: entry({ method: 'get', url: 'mclass/schedule' }),
  Add: entry({ method: 'post', url: 'mclass/schedule' }),
  EditInfo: entry({ method: 'put', url: 'mclass/schedule', route: [value('id')] }),
  Info: entry({ method: 'get', url: 'mclass/schedule', route: [value('id')] }),
  Delete: entry({ method: 'delete', url: 'mclass/schedule', route: [value('id')] }),
  Clear: entry({ method: 'post', url: 'mclass/schedule/clear', route: [named('date')] }),
  Record: entry({ method: 'get', url: 'mclass/schedule/record/', route: [value('type'), named('grade_id')] }),
}
