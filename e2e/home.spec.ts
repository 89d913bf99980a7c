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
  await expect(seen(page, '统计报表')).toBeVisible()
  await button(page, '首页').click()
  await expect(seen(page, '正念冥想')).toBeVisible()

  await operate(page, 'maintenance', { msg: '正在升级，十分钟后回来' })
  const notice = seen(page, '正在升级，十分钟后回来')
  // A call still on its way may meet the announcement before this one does.
  await page.getByRole('tab', { name: '精品课' }).or(notice).first().click()
  await expect(notice).toBeVisible()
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
  await expect(page.getByRole('button', { name: /^[1-9]\d*\s*人\s*团课预约/ })).toBeVisible()
})

test('the newcomer guide points at a function that the user has, and at none that they lack', async ({ page }) => {
  const followGuide = async () => {
    await button(page, '管理').click()
    await expect(seen(page, '代约团课')).toBeVisible()
    const chapter = { icon: '1', iconName: 'jiaoshi1', name: '教室管理' }
    await page.evaluate((record) => localStorage.setItem('newcomer', JSON.stringify(record)), chapter)
    await page.reload()
    await expect(seen(page, '代约团课')).toBeVisible()
  }
  await openStudio(page, '13800000005', { venue })
  await followGuide()
  await button(page, '首页').click()

  await button(page, venue).click()
  await button(page, '木棉普拉提·云溪馆').click()
  await followGuide()
  await expect(seen(page, '教室管理入口在这里哦~')).toBeVisible()
  await button(page, '下一步').click()
  await expect(seen(page, '木棉教室')).toBeVisible()
})

test('whoever goes on while a venue loads is not taken back by its reply', async ({ page }) => {
  await openStudio(page, owner, { venue })
  await operate(page, 'fault', { match: '/store/v1/venues/', delay: 2000 })
  await button(page, venue).click()
  const loaded = page.waitForResponse(/\/store\/v1\/venues\//)
  await button(page, '青禾瑜伽·湖滨馆').click()
  await button(page, '关闭').click()
  await button(page, '预约').click()
  await expect(seen(page, '代约课')).toBeVisible()
  await loaded
  await page.waitForTimeout(500)
  await expect(seen(page, '代约课')).toBeVisible()
})

test('texts and addresses from outside do not reach into the app', async ({ page }) => {
  await openStudio(page, owner, { venue })
  const open = (address: string) => page.goto(`/#/pages/public/${address}`)
  const text = '<img src="static/logo.png" onerror="alert(1)" alt="图"><a href="site/">详情</a>'
  await open(`html_parse?content=${encodeURIComponent(text)}`)
  await expect(page.getByRole('link', { name: '详情' })).toHaveAttribute('href', /^http.+\/site\/$/)
  await expect(page.getByAltText('图')).not.toHaveAttribute('onerror')

  await open('webview?url=javascript:alert(1)')
  await expect(seen(page, '无法打开此页面')).toBeVisible()
})
