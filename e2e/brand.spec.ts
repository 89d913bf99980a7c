import { expect, test, type Page } from '@playwright/test'
import { freshStudio, openStudio } from './studio'

const owner = '13800000001'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).filter({ visible: true })
const text = (page: Page, name: string) => page.getByText(name, { exact: true }).filter({ visible: true })

/** From the chooser. What is called from then on goes to the brand, not to a venue. */
async function manageBrand(page: Page, name: string, id: string) {
  const isForBrand = page.waitForRequest((call) => call.headers()['app-id'] === id && call.headers()['venues-id'] === '-1')
  await page.locator('header').filter({ hasText: name }).getByRole('button', { name: '品牌管理' }).click()
  await isForBrand
  await expect(text(page, '连锁品牌管理')).toBeVisible()
  await expect(text(page, name)).toBeVisible()
}

/** The home tab of this venue, with its bookings of today counted. */
async function expectHome(page: Page, venue: string) {
  await expect(button(page, venue)).toBeVisible()
  await expect(button(page, /^[1-9]\d*\s*人\s*团课预约/)).toBeVisible()
}

test('who manages another brand finds the chosen venue again, after a reload too', async ({ page }) => {
  await openStudio(page, owner, { venue: '滨江馆' })
  await button(page, '滨江馆').click()
  await manageBrand(page, '木棉普拉提', '1002')
  await page.goBack()
  await expect(page.locator('.chosen')).toHaveText('青禾瑜伽·滨江馆')
  await page.goBack()
  await expectHome(page, '滨江馆')

  await button(page, '滨江馆').click()
  await manageBrand(page, '木棉普拉提', '1002')
  await page.reload()
  await expect(text(page, '木棉普拉提')).toBeVisible()
  await page.goBack()
  await expectHome(page, '滨江馆')
})

test('a brand can be managed before any venue is chosen', async ({ page }) => {
  await freshStudio(page, { at: '09:30' })
  await page.goto('/')
  await page.getByPlaceholder('请输入手机号').fill(owner)
  await page.getByPlaceholder('请输入密码').fill('studio123')
  await page.getByText('立即登录').click()
  await page.getByText('同意并继续').click()

  await manageBrand(page, '青禾瑜伽', '1001')
  await page.goBack()
  await expect(text(page, '选择场馆')).toBeVisible()
  await page.goBack()
  await expect(text(page, '请选择场馆')).toBeVisible()
  await button(page, '湖滨馆').click()
  await expectHome(page, '湖滨馆')
})
