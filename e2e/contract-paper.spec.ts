import { expect, test, type Locator, type Page } from '@playwright/test'
import { button, misses, openStudio, sees, tap } from './studio'

type Point = [x: number, y: number]

/** Fingers on the screen, each on its own way at the same time. */
async function touch(page: Page, ...fingers: [from: Point, to: Point][]) {
  const phone = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: { x: number; y: number; id: number }[]) =>
    phone.send('Input.dispatchTouchEvent', { type, touchPoints })
  const points = (share: number) =>
    fingers.map(([[x, y], [toX, toY]], id) => ({ id, x: x + (toX - x) * share, y: y + (toY - y) * share }))
  for (let down = 1; down <= fingers.length; down++) await send('touchStart', points(0).slice(0, down))
  for (let step = 1; step <= 10; step++) await send('touchMove', points(step / 10))
  await send('touchEnd', [])
  await phone.detach()
}

async function placeOf(element: Locator) {
  const place = await element.boundingBox()
  if (!place) throw new Error('not on the screen')
  const { x, y, width, height } = place
  return { x, y, width, height, centre: [x + width / 2, y + height / 2] satisfies Point }
}

const drawn = (page: Page, number: number) =>
  expect(page.locator('[aria-busy="false"]', { has: page.getByLabel(`第${number}页`) })).toBeVisible()

/** The box inside its page, in pixels; the page's own size with it. */
async function boxOf(page: Page) {
  const box = page.getByAltText('签名处').locator('..')
  const [inner, outer] = [await placeOf(box), await placeOf(box.locator('..'))]
  return { x: inner.x - outer.x, y: inner.y - outer.y, width: inner.width, page: outer, centre: inner.centre }
}

const document = (name: string) =>
  `http://localhost:${new URL(test.info().project.use.baseURL ?? '').port}/pictures/contract-${name}.pdf`

async function openSigning(page: Page, query: Record<string, string>) {
  const path = `pages/manage/contract/set-sign?${new URLSearchParams(query).toString()}`
  await openStudio(page, '13800000001', { venue: '滨江馆', path })
  await tap(page, '我知道了')
  await misses(page, '我知道了')
}

test('fingers place the box for the signature, and the page stays where it is', async ({ page }) => {
  await openSigning(page, { url: document('3'), filename: '私教合同' })
  await drawn(page, 1)
  const address = page.url()
  const near = (x: number, y: number) => ({ x: expect.closeTo(x, 0), y: expect.closeTo(y, 0) })
  const first = await boxOf(page)
  expect(first).toMatchObject(near(50, 50))

  // A finger drags the box: to the edge, where back swipes begin, and down from the top, where pages are pulled.
  const [x, y] = first.centre
  await touch(page, [
    [x, y],
    [x - 200, y + 150],
  ])
  expect(await boxOf(page)).toMatchObject(near(0, 200))
  await touch(page, [
    [10, y + 150],
    [210, y + 350],
  ])
  const placed = await boxOf(page)
  expect(placed).toMatchObject(near(200, 400))

  // Two fingers, wherever they are, scale what is chosen: the box, and after a tap on it the page.
  const pinch = () =>
    touch(
      page,
      [
        [150, 200],
        [100, 200],
      ],
      [
        [250, 200],
        [300, 200],
      ],
    )
  await pinch()
  const large = await boxOf(page)
  expect(large.width / placed.width).toBeCloseTo(2, 1)
  expect(large.centre).toEqual(placed.centre.map((value) => expect.closeTo(value, 0)))
  await page.touchscreen.tap(...large.centre)
  await pinch()
  const zoomed = await boxOf(page)
  expect(zoomed.page.width / large.page.width).toBeCloseTo(2, 1)
  expect(zoomed.x / zoomed.page.width).toBeCloseTo(large.x / large.page.width, 3)
  expect(zoomed.width / zoomed.page.width).toBeCloseTo(large.width / large.page.width, 3)
  expect(page.url()).toBe(address)
})
