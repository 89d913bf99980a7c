import type { Sample } from '../../core'

declare module '../../core/db' {
  interface MoreRecords {
    feedback: { staff: number; type: string; content: string; image: string; create_time: string }[]
  }
}

export const records: Sample<'feedback'> = { feedback: () => [] }
