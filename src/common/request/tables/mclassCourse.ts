import { entry, value } from '../entry'

export const mclassCourse = {
  List: entry({ method: 'get', url: 'mclass/course' }),
  Info: entry({ method: 'get', url: 'mclass/course', route: [value('id')] }),
  Add: entry({ method: 'post', url: 'mclass/course' }),
  EditInfo: entry({ method: 'put', url: 'mclass/course', route: [value('id')] }),
  Delete: entry({ method: 'delete', url: 'mclass/course', route: [value('id')] }),
}
