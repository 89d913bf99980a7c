import type { Paged } from '@/records/common'
import type { TermClass } from '@/records/mclass'
import type { MclassStatus } from '@/records/system'
import { entry, named, value, type Id, type ListParams } from '../entry'

export const mclass = {
  List: entry<Paged<TermClass>, ListParams & { venues_id?: Id }>({ method: 'get', url: 'mclass' }),
  Add: entry({ method: 'post', url: 'mclass' }),
  EditInfo: entry<unknown, { id: Id }>({ method: 'put', url: 'mclass', route: [value('id')] }),
  Info: entry<unknown, { id: Id }>({ method: 'get', url: 'mclass', route: [value('id')] }),
  Delete: entry<unknown, { id: Id }>({ method: 'delete', url: 'mclass', route: [value('id')] }),
  SetStatus: entry<unknown, { id: Id; status: Id }>({ method: 'put', url: 'mclass', route: [value('id'), named('status')] }),
  Spread: entry<unknown, { id: Id; spread: Id }>({ method: 'get', url: 'mclass', route: [value('id'), named('spread')] }),
  Status: entry<MclassStatus>({ method: 'get', url: '/common/app_mclass_status' }),
}
