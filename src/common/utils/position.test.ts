import { expect, test } from 'vitest'
import { toChineseMap } from './position'

test.each([
  ['Shanghai', [31.1774276, 121.5272106], [31.1753039, 121.5315418]],
  ['Shenzhen', [22.543847, 113.912316], [22.5407961, 113.9171764]],
  ['Beijing', [39.911954, 116.377817], [39.9133454, 116.3840472]],
])('%s lies where its maps have it', (_, [latitude = 0, longitude = 0], [mapped = 0, along = 0]) => {
  const place = toChineseMap({ latitude, longitude })
  expect(place.latitude).toBeCloseTo(mapped, 5)
  expect(place.longitude).toBeCloseTo(along, 5)
})
