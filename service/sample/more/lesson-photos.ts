import type { Sample } from '../../core'

declare module '../../core/db' {
  interface MoreRecords {
    /** Pictures from lessons of term classes; `images` is the path of one. */
    lessonPhotos: { id: number; venues_id: number; class_schedule_id: number; images: string }[]
  }
}

export const records: Sample<'lessonPhotos'> = { lessonPhotos: () => [] }
