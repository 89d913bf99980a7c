import { getWeekText } from '@/common/utils/date'
import type { ClassScheduleRow } from '@/records/class-schedule'
import type { CourseKind } from '@/records/common'
import type { Staff } from '@/records/staff'

/** A class as the week's timetable shows it. What it points at may have been deleted. */
export interface GridEntry extends Pick<ClassScheduleRow, 'id' | 'start_time' | 'end_time' | 'color' | 'difficulty'> {
  course: { name: string; type?: CourseKind } | null
  classroom: { name: string } | null
  store_user: Pick<Staff, 'real_name' | 'avatar' | 'sex'> | null
  auto_cancel?: number
  overdue?: ClassScheduleRow['overdue']
}

/** A week's classes by start time "HH:mm", then by weekday "1" (Monday) to "7". */
export type WeekGrid<Entry extends GridEntry = GridEntry> = Record<string, Record<string, Entry[] | undefined>>

export const WEEKDAYS = ['1', '2', '3', '4', '5', '6', '7']

/** A start time with as many rows as its fullest weekday has classes; each row holds one class a weekday at the most. */
export interface TimeSlot<Entry> {
  time: string
  rows: (Entry | undefined)[][]
}

export function slotsOf<Entry extends GridEntry>(grid: WeekGrid<Entry>): TimeSlot<Entry>[] {
  return Object.entries(grid).flatMap(([time, days]) => {
    const columns = WEEKDAYS.map((day) => days[day] ?? [])
    const height = Math.max(...columns.map(({ length }) => length))
    return height ? [{ time, rows: Array.from({ length: height }, (_, row) => columns.map((column) => column[row])) }] : []
  })
}

/** Where a class stands in the grid. */
const placeOf = ({ start_time }: Pick<GridEntry, 'start_time'>) =>
  [start_time.slice(11, 16), String(getWeekText(start_time, 'num'))] as const

/** Takes a class out of the grid, or puts another in its place. One that isn't there changes nothing. */
export function replaceEntry<Entry extends GridEntry>(
  grid: WeekGrid<Entry>,
  old: Pick<Entry, 'id' | 'start_time'>,
  next?: Entry,
): WeekGrid<Entry> {
  const [time, day] = placeOf(old)
  const slot = grid[time]
  const column = slot?.[day]
  if (!column?.some(({ id }) => id === old.id)) return grid
  const changed = column.flatMap((entry) => (entry.id !== old.id ? [entry] : next ? [next] : []))
  return { ...grid, [time]: { ...slot, [day]: changed } }
}
