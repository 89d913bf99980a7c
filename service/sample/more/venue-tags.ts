import type { VenueTag } from '@/records/venue'
import type { Sample } from '../../core'

declare module '../../core/db' {
  interface MoreRecords {
    venueTags: (VenueTag & { appid: number })[]
  }
}

export const records: Sample<'venueTags'> = {
  venueTags: () => ['江景教室', '闹中取静'].map((name, index) => ({ id: index + 1, appid: 1001, name })),
}
