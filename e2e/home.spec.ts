import { expect, test, type Page } from '@playwright/test'
import { openStudio, operate } from './studio'

const owner = '13800000001'
const venue = '青禾瑜伽·滨江馆'
const seen = (page: Page, text: string) => page.getByText(text, { exact: true }).filter({ visible: true })
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const booking = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text, visible: true })

test('a private booking is signed in from the home tab, and the sign-in taken back', async ({ page }) => {
  await openStudio(page, owner, { venue })
  await page.getByRole('tab', { name: '私教课' }).click()
  await booking(page, '王子轩').getByRole('button', { name: '签到' }).click()
  await button(page, '确认').click()
  await expect(booking(page, '王子轩')).toContainText('已签到')

  await page.reload()
  await page.getByRole('tab', { name: '私教课' }).click()
  await expect(booking(page, '王子轩')).toContainText('已签到')
  await booking(page, '王子轩').getByText('取消签到').click()
  await button(page, '确认').click()
  await expect(booking(page, '王子轩').getByRole('button', { name: '签到' })).toBeVisible()

  await page.getByRole('tab', { name: '精品课' }).click()
  await seen(page, '孕产瑜伽').click()
  await booking(page, '黄嘉树').getByText('取消预约').click()
  await expect(seen(page, '付费预约课程取消，需线下人工进行退款，请主动联系学员')).toBeVisible()
})

test('a coach sees own classes and few functions, and everything where the brand is their own', async ({ page }) => {
  await openStudio(page, '13800000005', { venue })
  await expect(booking(page, '陆景行').first()).toBeVisible()
  await expect(booking(page, '沈若岚')).toHaveCount(0)
  await expect(seen(page, '制作会员卡')).toHaveCount(0)
  await button(page, '管理').click()
  await expect(seen(page, '代约团课')).toBeVisible()
  await expect(seen(page, '预约设置')).toHaveCount(0)

  await button(page, '首页').click()
  await button(page, venue).click()
  await button(page, '木棉普拉提·云溪馆').click()
  await expect(seen(page, '制作会员卡')).toBeVisible()
  await button(page, '管理').click()
  await expect(seen(page, '预约设置')).toBeVisible()
})

test('an expired token, a maintenance and a lost network leave a way on', async ({ page, context }) => {
  await openStudio(page, owner, { venue })
  await operate(page, 'expire')
  await button(page, '数据').click()
  await button(page, '首页').click()
  await expect(seen(page, '正念冥想')).toBeVisible()

  await operate(page, 'maintenance', { msg: '正在升级，十分钟后回来' })
  await page.getByRole('tab', { name: '精品课' }).click()
  await expect(seen(page, '正在升级，十分钟后回来')).toBeVisible()
  await operate(page, 'maintenance')
  await button(page, '重新进入').click()
  await expect(seen(page, '正念冥想')).toBeVisible()

  await context.setOffline(true)
  await page.getByRole('tab', { name: '精品课' }).click()
  await expect(seen(page, '网络不可用，请检查网络连接')).toBeVisible()
  await context.setOffline(false)
  await button(page, '重新加载').click()
  await expect(seen(page, '孕产瑜伽')).toBeVisible()

  await operate(page, 'expire', { login: true })
  await page.getByRole('tab', { name: '团课' }).click()
  await expect(seen(page, '立即登录')).toBeVisible()
})

test('a launch that the service does not answer opens the page, which can be loaded again', async ({ page }) => {
  await openStudio(page, owner, { venue })
  await page.route('**/store/**', (route) => route.abort())
  await page.reload()
  await expect(button(page, '重新加载')).toBeVisible()
  await page.unroute('**/store/**')
  await button(page, '重新加载').click()
  await expect(seen(page, '正念冥想')).toBeVisible()
})
