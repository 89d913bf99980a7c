import { expect, test } from '@playwright/test'
import QRCode from 'qrcode'
import { scan } from './scan'
import { back, button, doesNotSee, entry, fill, openStudio, operate, sees, seesToast, tap } from './studio'

test('the code on the poster of a flash sale leads to it, in the mini program and on the web', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆' })
  await tap(page, '营销')
  await tap(page, '海报生成')
  await sees(page, '共4套热门推荐海报模版')
  await seesToast(page, '请先选择模版', () => button(page, '下一步').click())
  await button(page, '模版3').click()
  await button(page, '下一步').click()

  await operate(page, 'fault', { match: 'POST /store/v1/poster_code', drop: true, times: 1 })
  await entry(page, '元旦早鸟季卡').click()
  await sees(page, '二维码获取失败')
  await button(page, '生成海报').click()
  await expect.poll(() => scan(page)).toContain('/mini/pages/mall/detail/detail?id=12&vid=1')

  await back(page)
  await tap(page, '公众号')
  await button(page, '生成海报').click()
  await expect.poll(() => scan(page)).toMatch(/pages\/mall\/detail\/detail\?id=12&appid=1001&vid=1$/)
  const saved = page.waitForEvent('download')
  await seesToast(page, '保存成功！', () => button(page, '保存').click())
  expect((await saved).suggestedFilename()).toMatch(/\.png$/)
  await sees(page, '选择海报模版')
  await expect(button(page, '模版3')).toHaveAttribute('aria-pressed', 'true')
})

test('a poster with a text and a code of one’s own is drawn after the code has been uploaded', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆', path: 'pages/poster/index' })
  await tap(page, '非活动海报')
  await sees(page, '共2套活动通知海报模版')
  await button(page, '模版1').click()
  await button(page, '下一步').click()
  await fill(page, '请输入标题', '春季开课啦')

  const link = 'https://studio.example/follow'
  await button(page, '上传图片').click()
  const chooser = page.waitForEvent('filechooser')
  await tap(page, '从相册选择')
  const buffer = await QRCode.toBuffer(link, { width: 600 })
  await (await chooser).setFiles({ name: 'code.png', mimeType: 'image/png', buffer })
  await operate(page, 'fault', { match: 'POST /store/v1/upload', delay: 1500, times: 1 })
  await button(page, '完成').click()
  await button(page, '生成海报').click()
  await expect(page.getByAltText('生成的海报')).toBeVisible()
  expect(await scan(page)).toBe(link)

  // What was typed is still there, and isn't lost by a careless press.
  await back(page)
  await expect(page.getByPlaceholder('请输入标题')).toHaveValue('春季开课啦')
  await back(page)
  await tap(page, '取消')
  await button(page, '生成海报').click()
  await button(page, '保存').click()
  await sees(page, '选择海报模版')
  await doesNotSee(page, '编辑海报信息')
})
