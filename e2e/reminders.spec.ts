import { expect, test } from '@playwright/test'
import { button, entry, fill, openPage, openStudio, operate, sees, seesToast, tap } from './studio'

test('a call on a member’s birthday is noted once, and the reminder shows that, also after a reload', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆' })
  await tap(page, '待办')
  await tap(page, '会员生日')
  const member = entry(page, '方圆')
  await expect(member).toContainText('未回访')
  await member.getByLabel('打电话').click()
  await sees(page, '通话结束，是否登记回访？')
  await button(page, '马上登记').click()

  await sees(page, '会员生日')
  await tap(page, '添加回访')
  await sees(page, '回访内容不能为空')
  await fill(page, '请输入回访内容', '生日快乐')
  await operate(page, 'fault', { match: 'POST /store/v1/user_track', drop: true })
  // The reply is lost: the app looks whether the note is on record, and finds it.
  await seesToast(page, '添加成功', () => button(page, '添加回访').dblclick())
  await expect(member).toContainText('已回访')
  await page.reload()
  await expect(member).toContainText('已回访')
})

test('staff without the right see no reminders', async ({ page }) => {
  await openStudio(page, '13800000002')
  await tap(page, '待办')
  await sees(page, '暂无待办~')
  await openPage(page, 'pages/todo/userBirthday')
  await sees(page, '无操作权限')
})
