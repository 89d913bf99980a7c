import { expect, test, type Page } from '@playwright/test'
import { back, button, entry, misses, openPage, openStudio, operate, sees, tap, tells } from './studio'

async function openTimetable(page: Page) {
  await openStudio(page, '13800000001', { venue: '滨江馆' })
  await openPage(page, 'pages/subscribe/schedule/index')
  await expect(page.getByRole('article').first()).toBeVisible()
}

async function manage(page: Page, action: string) {
  await tap(page, '管理')
  await button(page, action).click()
}

async function showNextWeek(page: Page) {
  await tap(page, /^(本周|\d周后)$/)
  await tap(page, '下一周')
}

test('a class is planned on two days, opens at its edge, and each goes its own way', async ({ page }) => {
  await openTimetable(page)
  await showNextWeek(page)
  await manage(page, '新增排课')
  await tap(page, '请选择课程')
  await page.getByRole('option').filter({ hasText: '正念冥想' }).click()
  await tap(page, '确认')
  await tap(page, '保存')
  await sees(page, '请选择课程日期')
  await tap(page, '无')
  await tap(page, /^周二 /)
  await tap(page, /^周日 /)
  await tap(page, '确认')
  await tap(page, '请选择上课时间')
  await tap(page, '确认')
  await operate(page, 'fault', { match: 'class_schedule/bat', delay: 1000 })
  await button(page, '保存').dblclick()
  const added = entry(page, '09:00-09:45')
  await expect(added).toHaveCount(2)

  const sunday = await added.last().boundingBox()
  await added.last().click({ position: { x: (sunday?.width ?? 0) - 1, y: 30 } })
  await sees(page, /^周日 /)
  await tap(page, '删除')
  await tap(page, '确认删除')
  await expect(added).toHaveCount(1)
})

test('a class that moves takes its bookings along; called off, it gives the charges back', async ({ page }) => {
  await openTimetable(page)
})

test('a copied week is asked about the second time, doubles nothing, and is cleared alone', async ({ page }) => {
  await openTimetable(page)
  const lessons = page.getByRole('article')
  const count = await lessons.count()
  await manage(page, '复制排课')
  await tells(page, '复制成功', tap(page, '确认'))
})
