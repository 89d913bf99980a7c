import { readFile } from 'node:fs/promises'
import { expect, test } from '@playwright/test'
import { button, openPage, openStudio, operate, sees, seesToast, tap } from './studio'
import { scan } from './scan'

const CLIENT_PAGE = 'pages/manage/system/client/index'

test('an owner keeps visitors out though a reply is lost, and can’t change settings that failed to load', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆', path: CLIENT_PAGE })
  const visitor = page.getByRole('checkbox', { name: '访客' })
  await seesToast(page, '设置成功', () => visitor.click())
  await operate(page, 'fault', { match: 'PUT /store/v1/special_config', drop: true })
  const loggedOut = page.getByRole('checkbox', { name: '未登录' })
  await seesToast(page, '设置成功', () => loggedOut.click())
  await expect(loggedOut).toBeChecked()
  await openPage(page, CLIENT_PAGE)
  await expect(visitor).toBeChecked()
  await operate(page, 'fault', { match: 'GET /store/v1/special_config', drop: true })
  await openPage(page, CLIENT_PAGE)
  await sees(page, '加载失败，请稍后重试')
  await expect(visitor).toHaveCount(0)
})

test('a picture to print is saved with its code, and can’t be saved before it has loaded', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆', path: CLIENT_PAGE })
  await button(page, '微信小程序端物料表').click()
  await page.getByRole('button', { name: '物料1', exact: true }).click()
  await expect(page.getByAltText('物料图片')).toBeVisible()
  const download = page.waitForEvent('download')
  await seesToast(page, '保存成功！', () => tap(page, '保存到相册'))
  const saved = (await readFile(await (await download).path())).toString('base64')
  await page.evaluate((data) => {
    document.body.append(Object.assign(new Image(), { alt: '已保存', src: `data:image/jpeg;base64,${data}` }))
  }, saved)
  expect(await scan(page, '已保存')).toBe('https://studio.example/1001/mini')

  await operate(page, 'fault', { match: 'GET /store/v1/matter/2', drop: true })
  await page.getByRole('button', { name: '物料2', exact: true }).click()
  await sees(page, '图片加载失败，请重试')
  await expect(button(page, '保存到相册')).toBeDisabled()
  await tap(page, '重新加载')
  await expect(button(page, '保存到相册')).toBeEnabled()
})
