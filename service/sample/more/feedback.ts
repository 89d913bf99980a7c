import type { Sample } from '../../db'

declare module '../../db' {
  interface MoreRecords {
    feedback: { staff: number; type: string; content: string; image: string; time: number }[]
  }
}

export const records: Sample<'feedback'> = { feedback: () => [] }
