import { expect, test } from 'vitest'
import { sortedPaths, toPhotos } from './photos'

test('photos go by their numbers, and equal ones as they stand', () => {
  const photos = toPhotos(['A', 'B', 'C'])
  expect(photos.map(({ weigh }) => weigh)).toEqual([3, 2, 1])
  const raise = (weigh: number) => sortedPaths(photos.map((photo) => (photo.src === 'C' ? { ...photo, weigh } : photo)))
  expect(raise(5)).toEqual(['C', 'A', 'B'])
  expect(raise(3)).toEqual(['A', 'C', 'B'])
})
