import { entry, named, value, type Id } from '../entry'

export const mclassSchedule = {
  List: entry({ method: 'get', url: 'mclass/schedule' }),
  Add: entry({ method: 'post', url: 'mclass/schedule' }),
  EditInfo: entry<unknown, { id: Id }>({ method: 'put', url: 'mclass/schedule', route: [value('id')] }),
  Info: entry<unknown, { id: Id }>({ method: 'get', url: 'mclass/schedule', route: [value('id')] }),
  Delete: entry<unknown, { id: Id }>({ method: 'delete', url: 'mclass/schedule', route: [value('id')] }),
  Clear: entry<unknown, { date: string }>({ method: 'post', url: 'mclass/schedule/clear', route: [named('date')] }),
  Record: entry<unknown, { type: Id; grade_id: Id }>({
    method: 'get',
    url: 'mclass/schedule/record/',
    route: [value('type'), named('grade_id')],
  }),
}
