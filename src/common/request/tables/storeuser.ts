import type { Paged } from '@/records/common'
import type { Staff } from '@/records/staff'
import type { JoinResult } from '@/records/application'
import { entry, value, type Id, type ListParams } from '../entry'

export const storeuser = {
  List: entry<Paged<Staff>, ListParams & { venues_id?: Id }>({ method: 'get', url: 'store_user' }),
  Info: entry<unknown, { id: Id }>({ method: 'get', url: 'store_user', route: [value('id')] }),
  Add: entry({ method: 'post', url: 'store_user' }),
  Edit: entry<unknown, { id: Id }>({ method: 'put', url: 'store_user', route: [value('id')] }),
  Delete: entry<unknown, { id: Id }>({ method: 'delete', url: 'store_user', route: [value('id')] }),
  AlbumList: entry<unknown, { id: Id }>({ method: 'get', url: 'store_user/photo', route: [value('id')], version: 2 }),
  Addalbum: entry<unknown, { store_user_id: Id }>({
    method: 'post',
    url: 'store_user/photo',
    route: [value('store_user_id')],
    version: 2,
  }),
  Delalbum: entry<unknown, { id: Id }>({ method: 'delete', url: 'store_user/photo', route: [value('id')], version: 2 }),
  AuditList: entry({ method: 'get', url: 'store_user/audit/pending' }),
  AuditInfo: entry<unknown, { id: Id }>({ method: 'get', url: 'store_user/audit', route: [value('id')] }),
  AuditDel: entry<unknown, { id: Id }>({ method: 'delete', url: 'store_user/audit', route: [value('id')] }),
  Audit: entry<unknown, { id: Id }>({ method: 'post', url: 'store_user/audit', route: [value('id')] }),
  NewList: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'employee/venues_id', route: [value('venues_id')] }),
  Onkeypress: entry<unknown, { store_user_id: Id }>({ method: 'post', url: 'employee/un_job', route: [value('store_user_id')] }),
  NoPassNumber: entry<{ pending: number }>({ method: 'get', url: 'store_user/audit/pending_total' }),
  Approve: entry<JoinResult[]>({ method: 'get', url: 'user_audit_log', header: { hasAppid: false } }),
  Read: entry<null, { id: Id }>({ method: 'put', url: 'user_audit_log', route: [value('id')], header: { hasAppid: false } }),
  SortList: entry({ method: 'get', url: 'store_user/teacher/venues' }),
  SortUpload: entry({ method: 'post', url: 'store_user/teacher/sort' }),
}
