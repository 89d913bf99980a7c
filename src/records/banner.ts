/** A picture or a video at the top of the members' home page (`store_slide`). */
export interface Banner {
  id: number
  /** -1: every venue of the brand shows it. */
  venues_id: number
  src: string
  /** The largest comes first. */
  weigh: number
  /** 1 a video; missing with a picture. */
  type?: 1
  video_cover?: string
}

export interface BannerRow extends Banner {
  venues: { name: string } | null
}

export type BannerForm = Pick<Banner, 'src'> & Partial<Pick<Banner, 'weigh' | 'type' | 'video_cover'>>
