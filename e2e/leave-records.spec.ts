import { expect, test } from '@playwright/test'
import { back, button, entry, fill, openPage, openStudio, pickDays, sees, seesToast, tap } from './studio'

test('leaves are counted by period, and one is found and ended early from its record', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆' })
  await openPage(page, 'pages/subscribe/holidayManage/holidayStatistical')
  const total = page.getByText(/共\d+条记录/).locator('visible=true')
  const before = await total.textContent()
  await tap(page, '本月')
  await tap(page, '近三月')
  await expect(total).not.toHaveText(before ?? '')

  await openPage(page, 'pages/subscribe/holidayManage/index')
  await fill(page, '会员名/卡号', '8600610112')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('article').locator('visible=true')).toHaveCount(1)
  await entry(page, '请假中').click()
  await sees(page, '发起申请')
  await tap(page, '管理')
  await tap(page, '销假')
  await pickDays(page, '最后结束日期', 0)
  await seesToast(page, '销假成功', () => button(page, '保存').click())
  await sees(page, /^销假\d+天$/)
  await back(page)
  await expect(entry(page, '8600610112')).toContainText('已结束')
})
