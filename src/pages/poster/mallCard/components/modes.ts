import type { Flag } from '@/records/common'

/** The mall sells cards at any time, or in flash sales, which have pages, titles and rights of their own. */
export const modeOf = (type: string | undefined): Flag => (type ? 1 : 0)

/** What a flash sale's pages are opened with; those of a card sale need nothing. */
export const modeQuery = (isFlash: Flag): Record<string, number> => (isFlash ? { type: 1 } : {})

export const mallRight = (isFlash: Flag, act: 'add' | 'edit' | 'del' | 'order') => `s_seckill${isFlash ? 2 : ''}_${act}`
