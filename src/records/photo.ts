/** A picture of an album. */
export interface Photo {
  id: number
  image: string
}

/** An album holds no more. */
export const ALBUM_SIZE = 9
