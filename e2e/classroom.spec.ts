import { expect, test, type Page } from '@playwright/test'
import { openStudio, operate } from './studio'

const manager = '13800000004'

/** Texts and buttons of the page on top; those below it are still there, but unseen. */
const text = (page: Page, name: string) => page.getByText(name, { exact: true }).filter({ visible: true })
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const nameField = (page: Page) => page.getByPlaceholder('请输入教室名称').filter({ visible: true })

test('a classroom is added once, changed, and deleted', async ({ page }) => {
  await openStudio(page, manager)
  await button(page, '管理').click()
  await button(page, '教室管理').click()
  await button(page, '新增').click()

  await button(page, '保存').click()
  await expect(text(page, '请输入教室名称').first()).toBeVisible()
  await nameField(page).fill('空中教室')
  await operate(page, 'fault', { match: '/classroom', delay: 1000 })
  await button(page, '保存').dblclick()
  await text(page, '空中教室').click()

  await button(page, '管理').click()
  await button(page, '编辑').click()
  await nameField(page).fill('天空教室')

  // Back closes the question, and only a yes leaves the form.
  await page.goBack()
  await expect(text(page, '确定退出编辑吗？')).toBeVisible()
  await page.goBack()
  await expect(text(page, '确定退出编辑吗？')).toBeHidden()
  await button(page, '保存').click()
  await expect(text(page, '教室详情')).toBeVisible()
  await expect(text(page, '天空教室')).toBeVisible()

  await button(page, '管理').click()
  await button(page, '删除').click()
  await text(page, '同步课表信息').click()
  await button(page, '确认').click()
  await expect(text(page, '教室管理')).toBeVisible()
  await expect(text(page, '天空教室')).toHaveCount(0)
})

test('a reload finds the page again, and without the rights nothing changes', async ({ page }) => {
  await openStudio(page, '13800000002')
  await page.goto('/#/pages/manage/classroom/list')
  await expect(text(page, '流云教室')).toBeVisible()
  await page.reload()
  await button(page, '新增').click()
  await expect(text(page, '无操作权限')).toBeVisible()
  await text(page, '流云教室').click()
  await button(page, '管理').click()
  await expect(page.getByText('无操作权限').filter({ visible: true })).toHaveCount(2)
  await text(page, '删除').click({ force: true })
  await expect(page.getByText('是否删除教室')).toHaveCount(0)
})
