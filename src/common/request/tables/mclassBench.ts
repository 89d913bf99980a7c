import type { Paged } from '@/records/common'
import { entry, named, value, type Id, type ListParams } from '../entry'

export const mclassBench = {
  Date: entry<unknown, { date: string }>({ method: 'get', url: 'mclass/bench', route: [named('date')] }),
  List: entry<unknown, { class_schedule_id: Id }>({ method: 'get', url: '/mclass/bench', route: [named('class_schedule_id')] }),
  ClassInfo: entry<unknown, { class_schedule_id: Id }>({
    method: 'get',
    url: 'mclass/bench/class_info',
    route: [named('class_schedule_id')],
  }),
  Info: entry<unknown, { class_schedule_id: Id }>({ method: 'get', url: 'mclass/bench', route: [named('class_schedule_id')] }),
  SignAll: entry<unknown, { class_schedule_id: Id }>({
    method: 'post',
    url: 'mclass/bench/sign_all',
    route: [named('class_schedule_id')],
  }),
  Operation: entry<unknown, { mclass_user_id: Id; class_schedule_id: Id; type: Id }>({
    method: 'post',
    url: 'mclass/bench/c_operation',
    route: [named('mclass_user_id'), named('class_schedule_id'), named('type')],
  }),
  Task: entry<{ content: string }, { class_schedule_id: Id }>({
    method: 'get',
    url: 'mclass/bench/task',
    route: [named('class_schedule_id')],
  }),
  TaskEdit: entry<null, { class_schedule_id: Id; content: string }>({
    method: 'post',
    url: 'mclass/bench/task',
    route: [named('class_schedule_id')],
  }),
  Photo: entry<Paged<{ id: number; images: string }>, ListParams & { class_schedule_id: Id }>({
    method: 'get',
    url: 'mclass/bench/photo',
    route: [named('class_schedule_id')],
  }),
  PhotoEdit: entry<unknown, { class_schedule_id: Id; images: string }>({
    method: 'post',
    url: 'mclass/bench/photo',
    route: [named('class_schedule_id')],
  }),
  PhotoDel: entry<unknown, { id: Id }>({ method: 'delete', url: 'mclass/bench/photo', route: [value('id')] }),
}
