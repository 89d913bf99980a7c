import { expect, test } from 'vitest'
import { countriesList, loadRegions, type CountryKey } from '.'

const counts: Record<CountryKey, [regions: number, places: number]> = {
  china: [34, 367],
  australia: [7, 9],
  brazil: [5, 26],
  malaysia: [16, 18],
  USA: [9, 49],
  Canada: [10, 10],
  Singapore: [5, 20],
  Suriname: [10, 10],
}

test.each(countriesList)('$label is complete down to the districts', async ({ value }) => {
  const regions = await loadRegions(value)
  const places = regions.flatMap((region) => region.children)
  const districts = places.flatMap((place) => place.children)
  expect([regions.length, places.length]).toEqual(counts[value])
  expect(places.filter((place) => !place.children.length)).toEqual([])
  for (const level of [regions, places, districts]) {
    expect(new Set(level.map((entry) => entry.value)).size).toBe(level.length)
    expect(level.filter((entry) => !/^\p{Script=Han}+$/u.test(entry.label))).toEqual([])
  }
})

test('codes and names of the three levels', async () => {
  const [beijing, , hebei] = await loadRegions('china')
  expect(beijing?.children.map((place) => place.label)).toEqual(['市辖区'])
  const city = hebei?.children[0]
  expect([hebei?.value, hebei?.label, city?.value, city?.label]).toEqual(['13', '河北省', '1301', '石家庄市'])
  expect(city?.children[0]).toEqual({ label: '长安区', value: '130101' })
})
