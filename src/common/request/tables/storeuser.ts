import type { Paged } from '@/records/common'
import type { Staff } from '@/records/staff'
import type { JoinResult } from '@/records/application'
import { entry, value } from '../entry'

export const storeuser = {
  List: entry<Paged<Staff>>({ method: 'get', url: 'store_user' }),
  Info: entry({ method: 'get', url: 'store_user', route: [value('id')] }),
  Add: entry({ method: 'post', url: 'store_user' }),
  Edit: entry({ method: 'put', url: 'store_user', route: [value('id')] }),
  Delete: entry({ method: 'delete', url: 'store_user', route: [value('id')] }),
  AlbumList: entry({ method: 'get', url: 'store_user/photo', route: [value('id')], version: 2 }),
  Addalbum: entry({ method: 'post', url: 'store_user/photo', route: [value('store_user_id')], version: 2 }),
  Delalbum: entry({ method: 'delete', url: 'store_user/photo', route: [value('id')], version: 2 }),
  AuditList: entry({ method: 'get', url: 'store_user/audit/pending' }),
  AuditInfo: entry({ method: 'get', url: 'store_user/audit', route: [value('id')] }),
  AuditDel: entry({ method: 'delete', url: 'store_user/audit', route: [value('id')] }),
  Audit: entry({ method: 'post', url: 'store_user/audit', route: [value('id')] }),
  NewList: entry({ method: 'get', url: 'employee/venues_id', route: [value('venues_id')] }),
  Onkeypress: entry({ method: 'post', url: 'employee/un_job', route: [value('store_user_id')] }),
  NoPassNumber: entry<{ pending: number }>({ method: 'get', url: 'store_user/audit/pending_total' }),
  Approve: entry<JoinResult[]>({ method: 'get', url: 'user_audit_log', header: { hasAppid: false } }),
  Read: entry<null>({ method: 'put', url: 'user_audit_log', route: [value('id')], header: { hasAppid: false } }),
  SortList: entry({ method: 'get', url: 'store_user/teacher/venues' }),
  SortUpload: entry({ method: 'post', url: 'store_user/teacher/sort' }),
}
