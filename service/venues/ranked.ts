import type { Venue } from '@/records/venue'

/** Venues as their owners have ranked them. */
export const ranked = (venues: Venue[]) => venues.toSorted((one, other) => other.weigh - one.weigh)
