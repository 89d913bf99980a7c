import { expect, test } from '@playwright/test'
import { back, button, doesNotSee, entry, fill, openStudio, operate, pickDays, sees, seesToast, tap } from './studio'

const LIST = 'pages/market/seckill/list'

test('a flash sale is created once though the reply is lost, changed, and deleted', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆', path: LIST })
  await button(page, '新增').click()
  await sees(page, '发布秒杀活动')
  await button(page, '保存').click()
  for (const missing of ['请选择关联会员卡', '请上传商品图片', '请选择活动结束时间', '秒杀金额不能小于0.01'])
    await sees(page, missing)

  await fill(page, '请输入活动名称', '跨年十次卡')
  await tap(page, '请选择会员卡名称')
  await page
    .getByRole('option', { name: /十次卡/ })
    .first()
    .click()
  await button(page, /^确认/).click()
  await expect(page.getByLabel('商品原价')).toHaveValue(/^[1-9]/)
  const chooser = page.waitForEvent('filechooser')
  await button(page, '添加商品图片').click()
  await tap(page, '从相册选择')
  await (await chooser).setFiles('service/server/pictures/course-1.jpg')
  await pickDays(page, '活动结束时间', 3)
  // The field shows "0.00", which the typed price replaces.
  await page.getByLabel('秒杀价', { exact: true }).click()
  await page.keyboard.type('688')
  await operate(page, 'fault', { match: 'POST /store/v1/seckill_activity', drop: true, times: 1 })
  await seesToast(page, '添加成功', () => button(page, '保存').click())

  await expect(entry(page, '跨年十次卡')).toHaveCount(1)
  await entry(page, '跨年十次卡').click()
  await sees(page, '688')
  await button(page, '管理').click()
  await tap(page, '编辑')
  await page.getByLabel('秒杀价', { exact: true }).fill('588')
  await seesToast(page, '修改成功', () => button(page, '保存').click())
  await sees(page, '588')
  await button(page, '管理').click()
  await tap(page, '删除')
  await seesToast(page, '删除成功', () => button(page, '确认').click())
  await sees(page, '秒杀活动列表')
  await doesNotSee(page, '跨年十次卡')
})

test('the orders of a flash sale are listed, and each opens its details', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆', path: LIST })
  await entry(page, '周年庆十次卡').getByRole('button', { name: '查看订单' }).click()
  await sees(page, '秒杀订单列表')
  await expect(entry(page, '未支付')).toHaveCount(1)
  await entry(page, '付款金额').first().click()
  await sees(page, /实付/)
  await back(page)
  await back(page)
  await sees(page, '秒杀活动列表')
})
