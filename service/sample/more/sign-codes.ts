import type { Sample } from '../../core'

declare module '../../core/db' {
  interface MoreRecords {
    /** How often a venue has renewed the codes that members sign in by. */
    signCodes: Record<number, number>
  }
}

export const records: Sample<'signCodes'> = { signCodes: () => ({}) }
