import type { Db } from '../../db'

declare module '../../db' {
  interface MoreRecords {
    /** Pictures from lessons of term classes. */
    lessonPhotos: { id: number; venues_id?: number; class_schedule_id: number; src: string }[]
  }
}

export function fill(db: Db) {
  db.lessonPhotos = []
}
