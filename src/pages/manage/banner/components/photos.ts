/** A photo whose place can be changed: the one with the largest `weigh` comes first. */
export interface Photo {
  key: number
  src: string
  weigh: number
}

export const toPhotos = (paths: readonly string[]): Photo[] =>
  paths.map((src, index) => ({ key: index, src, weigh: paths.length - index }))

/** The photos' paths, the largest number first. Photos with equal numbers keep their order. */
export const sortedPaths = (photos: readonly Photo[]) =>
  [...photos].sort((one, other) => other.weigh - one.weigh).map(({ src }) => src)
