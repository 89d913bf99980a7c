import { expect, test } from 'vitest'
import { VIDEO, type Banner } from '@/records/banner'
import { isVideo } from './banners'

test.each<[src: string, type: Banner['type'], isVideo: boolean]>([
  ['upload/a.webp', undefined, false],
  ['upload/a.JPG', undefined, false],
  ['upload/mp4/a', undefined, false],
  ['upload/a.MOV', undefined, true],
  ['upload/a', VIDEO, true],
])('%s of type %s is a video: %s', (src, type, expected) => {
  expect(isVideo({ id: 1, venues_id: 1, weigh: 1, src, type })).toBe(expected)
})
