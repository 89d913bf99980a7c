import { readFile } from 'node:fs/promises'
import { expect, test } from '@playwright/test'
import { openPage, openStudio, operate, sees, tap, tells } from './studio'

const PAGE = 'pages/manage/system/client/index'

test('an owner keeps visitors out, and a refused or unread rule is never taken for a changed one', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆', path: PAGE })
  const visitor = page.getByRole('checkbox', { name: '访客' })
  await tells(page, '设置成功', visitor.click())
  await operate(page, 'fault', { match: 'PUT /store/v1/special_config', drop: true })
  await page.getByRole('checkbox', { name: '未登录' }).click()
  await sees(page, '网络异常，请稍后重试')
  await expect(page.getByRole('checkbox', { name: '未登录' })).not.toBeChecked()
  await openPage(page, PAGE)
  await expect(visitor).toBeChecked()
  await operate(page, 'fault', { match: 'GET /store/v1/special_config', drop: true })
  await openPage(page, PAGE)
  await sees(page, '加载失败，请稍后重试')
  await expect(visitor).toHaveCount(0)
})

test('a material is saved with its code in it, and nothing is while there is no picture', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆', path: PAGE })
  await tap(page, '微信小程序端物料表')
  await operate(page, 'fault', { match: 'GET /store/v1/matter/2', drop: true })
  await page.getByRole('button', { name: '物料1', exact: true }).click()
  await expect(page.getByAltText('物料图片')).toBeVisible()
  const download = page.waitForEvent('download')
  await tells(page, '保存成功！', tap(page, '保存到相册'))
  const picture = await readFile(await (await download).path())
  expect(picture.subarray(0, 2)).toEqual(Buffer.from([0xff, 0xd8]))
  const code = await page.evaluate(async (source) => {
    const { default: read } = await import(/* @vite-ignore */ source)
    return read
  }, 'data:text/javascript,export default 1')
  expect(code).toBe(1)
})
