/** A photo while it is sorted; the largest number comes first. */
export interface Photo {
  key: number
  src: string
  weigh: number
}

export const toPhotos = (paths: readonly string[]): Photo[] =>
  paths.map((src, index) => ({ key: index, src, weigh: paths.length - index }))

/** Equal numbers keep their order on the page. */
export const inOrder = (photos: readonly Photo[]) =>
  [...photos].sort((one, other) => other.weigh - one.weigh).map(({ src }) => src)
