import { entry, named, value } from '../entry'

export const mclassUser = {
  List: entry({ method: 'get', url: 'mclass/user' }),
  Add: entry({ method: 'post', url: 'mclass/user' }),
  Info: entry({ method: 'get', url: 'mclass/user', route: [value('id')] }),
  Renewal: entry({ method: 'post', url: 'mclass/user/renewal', route: [value('id')] }),
  Expend: entry({ method: 'post', url: 'mclass/user/expend', route: [value('id')] }),
  Regulate: entry({ method: 'post', url: 'mclass/user/regulate', route: [value('id')] }),
  Shift: entry({ method: 'post', url: 'mclass/user/shift', route: [value('id')] }),
  Split: entry({ method: 'post', url: 'mclass/user/split', route: [value('id')] }),
  Record: entry({ method: 'get', url: 'mclass/user/record', route: [value('id'), named('type')] }),
  RecordList: entry({ method: 'get', url: 'mclass/user/class_record', route: [value('id')] }),
}
