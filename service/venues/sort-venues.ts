import type { Venue } from '@/records/venue'

/** Venues in their owner's order: the highest `weigh` comes first. */
export const sortVenues = (venues: Venue[]) => venues.toSorted((one, other) => other.weigh - one.weigh)
