import { entry, named, value, type Id } from '../entry'

export const mclassUser = {
  List: entry({ method: 'get', url: 'mclass/user' }),
  Add: entry({ method: 'post', url: 'mclass/user' }),
  Info: entry<unknown, { id: Id }>({ method: 'get', url: 'mclass/user', route: [value('id')] }),
  Renewal: entry<unknown, { id: Id }>({ method: 'post', url: 'mclass/user/renewal', route: [value('id')] }),
  Expend: entry<unknown, { id: Id }>({ method: 'post', url: 'mclass/user/expend', route: [value('id')] }),
  Regulate: entry<unknown, { id: Id }>({ method: 'post', url: 'mclass/user/regulate', route: [value('id')] }),
  Shift: entry<unknown, { id: Id }>({ method: 'post', url: 'mclass/user/shift', route: [value('id')] }),
  Split: entry<unknown, { id: Id }>({ method: 'post', url: 'mclass/user/split', route: [value('id')] }),
  Record: entry<unknown, { id: Id; type: Id }>({ method: 'get', url: 'mclass/user/record', route: [value('id'), named('type')] }),
  RecordList: entry<unknown, { id: Id }>({ method: 'get', url: 'mclass/user/class_record', route: [value('id')] }),
}
