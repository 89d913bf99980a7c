import type { BookingRow } from '@/records/booking'
import type { CourseRow } from '@/records/course'
import type { CoachDay, CoachRow } from '@/records/staff'
import type { ClassScheduleRow } from '@/records/class-schedule'
import type { Paged } from '@/records/common'
import { entry, named, value, word } from '../entry'

export const course = {
  AddClassSchedule: entry({ method: 'post', url: 'class_schedule/bat' }),
  CancelClassSchedule: entry({ method: 'delete', url: 'class_schedule', route: [value('id'), named('is_cancel')] }),
  PutClassSchedule: entry({ method: 'put', url: 'class_schedule', route: [value('id'), word('recover')] }),
  DetailClassSchedule: entry<ClassScheduleRow>({ method: 'get', url: 'class_schedule', route: [value('id')] }),
  OperationClassSchedule: entry({ method: 'put', url: 'class_schedule', route: [value('id'), value('type')] }),
  EditClassSchedule: entry({ method: 'put', url: 'class_schedule', route: [value('id')] }),
  DeleteClassSchedule: entry({ method: 'delete', url: 'class_schedule', route: [value('id')] }),
  DeleteWeekClassSchedule: entry({ method: 'delete', url: 'class_schedule/clear', route: [named('venues_id'), named('date')] }),
  CopyClassSchedule: entry({ method: 'post', url: 'class_schedule/copy/', route: [named('venues_id'), named('date')] }),
  Add: entry({ method: 'post', url: 'course' }),
  Edit: entry({ method: 'put', url: 'course', route: [value('class_id')] }),
  Info: entry<CourseRow>({ method: 'get', url: 'course', route: [value('class_id')] }),
  Delete: entry({ method: 'delete', url: 'course', route: [value('id')] }),
  List: entry<Paged<CourseRow>>({ method: 'get', url: 'course', route: [named('venues_id')] }),
  GroupList: entry<Paged<ClassScheduleRow>>({
    method: 'get',
    url: 'workbench/group',
    route: [named('venues_id'), named('date')],
  }),
  PrivateList: entry<Paged<ClassScheduleRow> | Paged<CoachDay>>({
    method: 'get',
    url: 'workbench/private',
    route: [named('venues_id'), named('date')],
  }),
  PrivateLists: entry<Paged<BookingRow>>({ method: 'get', url: 'course/private/day' }),
  /** Classes by start time "HH:mm", then by weekday "1" (Monday) to "7". */
  ClassSchedule: entry<{ list: Record<string, Record<string, ClassScheduleRow[]>> }>({
    method: 'get',
    url: 'class_schedule',
    route: [named('venues_id')],
  }),
  Group: entry({ method: 'get', url: 'group', route: [value('id')] }),
  Private: entry({ method: 'get', url: 'private', route: [value('id')] }),
  Coach: entry<Paged<CoachRow>>({ method: 'get', url: 'coach', route: [named('venues_id')] }),
  VenuesCourse: entry({ method: 'get', url: 'venues', route: [value('venues_id'), value('field')] }),
  Label: entry({ method: 'get', url: 'course_label' }),
  DeleteLabel: entry({ method: 'delete', url: 'course_label', route: [value('id')] }),
  AddLabel: entry({ method: 'post', url: 'course_label' }),
  Notice: entry({ method: 'get', url: 'class_schedule/notice' }),
  AddNotice: entry({ method: 'post', url: 'class_schedule/notice' }),
  FamousList: entry({ method: 'get', url: 'course/photo', route: [value('course_id')], version: 2 }),
  UpFamous: entry({ method: 'post', url: 'course/photo', route: [value('id')], version: 2 }),
  DelFamous: entry({ method: 'delete', url: 'course/photo', route: [value('id')], version: 2 }),
  CourseExport: entry({ method: 'download', url: 'course_subscribe', route: [named('venues_id'), value('export')] }),
}
