import { expect, test, type Page } from '@playwright/test'
import { alter, openPage, openStudio, operatorState, sees, tap } from './studio'

/** A service may know states that the app doesn't, and leave out what it has promised to send. */
interface Oddity {
  path: string
  call: RegExp
  change: (row: Record<string, unknown>) => void
}

/** Opens a list with one odd row; gives the number of its rows, and the errors that the app reports from then on. */
async function openOdd(page: Page, { path, call, change }: Oddity) {
  const reports: unknown[] = []
  await page.route(/error_report/, (route) => {
    reports.push(route.request().postDataJSON().error)
    return route.fulfill({ json: { status: 200, msg: '', data: null } })
  })
  const count = new Promise<number>((resolve) =>
    alter(page, call, ({ list }: { list: [object, Record<string, unknown>] }) => {
      change(list[1])
      resolve(list.length)
    }),
  )
  await openPage(page, path)
  return { count: await count, reports }
}

const rows = (page: Page) => page.getByRole('article').locator('visible=true')

test('a row in a state that the app does not know is drawn like the others', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆' })
  const oddities: Oddity[] = [
    { path: 'pages/subscribe/locker/usageRecord', call: /locker_lease_record/, change: (row) => (row.type = 97) },
    { path: 'pages/subscribe/holidayManage/index', call: /ask_log/, change: (row) => (row.ask_status = 97) },
    { path: 'pages/manage/contract/index', call: /v1\/contract\?/, change: (row) => (row.status = 97) },
    { path: 'pages/manage/system/remind_setting/list', call: /remind_setting/, change: (row) => (row.en_name = 'new') },
  ]
  for (const oddity of oddities) {
    const { count, reports } = await openOdd(page, oddity)
    await expect(rows(page), oddity.path).toHaveCount(count)
    expect(reports).toEqual([])
  }
})

test('what a row lacks is marked, and the rest of it stands', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆' })
  const gaps: (Oddity & { marked: string | RegExp })[] = [
    {
      path: 'pages/manage/classroom/list',
      call: /classroom\/venues_id/,
      change: (row) => delete row.galleryful,
      marked: '--人',
    },
    { path: 'pages/subscribe/holidayManage/index', call: /ask_log/, change: (row) => delete row.end_time, marked: /至 -- / },
    {
      path: 'pages/manage/user_side/list?id=1',
      call: /user_side\/user_id/,
      change: (row) => delete row.create_time,
      marked: '--年',
    },
  ]
  for (const { marked, ...gap } of gaps) {
    const { reports } = await openOdd(page, gap)
    await sees(page, marked)
    expect(reports).toEqual([])
  }
})

test('a row that cannot be drawn says so, and is reported once', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆' })
  const { count, reports } = await openOdd(page, {
    path: 'pages/todo/userSouvenir',
    call: /souvenir_remind/,
    change: (row) => delete row.create_time,
  })
  await sees(page, '此条内容无法显示')
  await expect(rows(page)).toHaveCount(count - 1)
  expect(reports).toHaveLength(1)
})

test('a class whose bookings the service has not counted can be edited', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆' })
  const { lessons } = await operatorState(page)
  const id = lessons.findLast(({ text }) => text.includes('滨江馆'))?.value
  await alter(page, `**/class_schedule/${id}`, (data: { total_valid?: number }) => delete data.total_valid)
  await openPage(page, `pages/subscribe/schedule/edit?id=${id}`)
  await tap(page, '保存')
  await sees(page, '更新成功')
})
