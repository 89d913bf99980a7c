import { expect, test } from '@playwright/test'
import { back, button, openPage, openStudio, sees, tap } from './studio'

test('a lesson of the newcomer guide leads to its function, and then counts as learnt', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆' })
  await openPage(page, 'pages/manage/system/newcomer/index')
  await sees(page, '1/7')
  await page.getByText('查看教程').first().click()
  await tap(page, '去设置')
  await sees(page, /入口在这里哦~/)
  await tap(page, '下一步')
  await expect(page).toHaveURL(/#\/pages\/manage\/(?!index)/)
  await back(page)
  await sees(page, '工作台')

  await openPage(page, 'pages/manage/system/newcomer/index')
  await sees(page, '2/7')
  await expect(button(page, '已学习')).toBeVisible()
  await back(page)
  await sees(page, '常用板块')
})
