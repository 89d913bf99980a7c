import type { Paged } from '@/records/common'
import type { TermClass } from '@/records/mclass'
import type { MclassStatus } from '@/records/system'
import { entry, named, value } from '../entry'

export const mclass = {
  List: entry<Paged<TermClass>>({ method: 'get', url: 'mclass' }),
  Add: entry({ method: 'post', url: 'mclass' }),
  EditInfo: entry({ method: 'put', url: 'mclass', route: [value('id')] }),
  Info: entry({ method: 'get', url: 'mclass', route: [value('id')] }),
  Delete: entry({ method: 'delete', url: 'mclass', route: [value('id')] }),
  SetStatus: entry({ method: 'put', url: 'mclass', route: [value('id'), named('status')] }),
  Spread: entry({ method: 'get', url: 'mclass', route: [value('id'), named('spread')] }),
  Status: entry<MclassStatus>({ method: 'get', url: '/common/app_mclass_status' }),
}
