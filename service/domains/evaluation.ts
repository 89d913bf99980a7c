import type { Handlers } from '../handlers'

/** The sample's members haven't reviewed anything yet. */
export const evaluation: Handlers<'evaluation'> = { UnRead: () => ({ count: 0 }) }
