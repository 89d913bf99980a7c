import type { Flag } from './common'

export interface Venue {
  id: number
  /** The brand that owns the venue. */
  appid: number
  name: string
  principal: string
  phone: string
  telephone: string
  country: string
  province: string
  city: string
  area: string
  address: string
  /** Decimal degrees as text; empty when the place isn't marked. */
  latitude: string
  longitude: string
  abstract: string
  start_time: string
  end_time: string
  /** "1" Monday to "7" Sunday, in the order in which they were ticked. */
  business_week: string[]
  images: string
  weigh: number
  /** 10 head store, 20 branch. */
  type: 10 | 20
  default: Flag
  tags: string[]
  device: { id: number; device_name: string }[]
  photos_count: number
  create_time: string
  update_time: string
}

/** A closure of a venue. */
export interface VenueHoliday {
  id: number
  venues_id: number
  store_user_id: number
  start_time: string
  end_time: string
  create_time: string
  cancel_time: string
  /** 0 to come, 1 running, 2 ended, 3 cancelled. */
  status: 0 | 1 | 2 | 3
  notice: string
  is_delay: Flag
  delay_card_count: number
}

export interface VenueHolidayRow extends VenueHoliday {
  status_text: string
  store_user: { real_name: string } | null
}

/**
 * What the app keeps as its venue: the whole record, a row of the chooser,
 * or a placeholder with `id` -1, which has an `appid` at brand level.
 */
export type ChosenVenue = Partial<Omit<Venue, 'id' | 'appid'>> & {
  id: number
  appid: number | ''
  role?: { state: Flag; part_time: Flag }
}
