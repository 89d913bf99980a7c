import type { Flag } from '@/records/common'

/**
 * Whether a page of the mall is about flash sales: it is opened with a `type` then, and otherwise about cards that are sold at any
 * time. The two have titles of their own.
 */
export const isFlashSale = (type: string | undefined): Flag => (type ? 1 : 0)

/** What a flash sale's pages are opened with; those of a card sale need nothing. */
export const flashSaleQuery = (isFlash: Flag): Record<string, number> => (isFlash ? { type: 1 } : {})

/** Flash sales and other offers have access codes of their own. */
export const mallAccessCode = (isFlash: Flag, act: 'add' | 'edit' | 'del' | 'order') => `s_seckill${isFlash ? 2 : ''}_${act}`
