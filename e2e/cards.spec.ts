import { expect, test, type Page } from '@playwright/test'
import { back, button, entry, fill, openPage, openStudio, operate, pickDays, sees, tap } from './studio'

async function openCardForm(page: Page) {
  await openStudio(page, '13800000001', { venue: '滨江馆' })
  await openPage(page, 'pages/manage/card-user/list')
  await tap(page, '发卡')
}

async function chooseType(page: Page, name: string) {
  await tap(page, '卡名称')
  await fill(page, '搜索会员卡名称', name)
  await page.keyboard.press('Enter')
  await page
    .getByRole('option')
    .filter({ has: page.getByText(name, { exact: true }) })
    .click()
  await tap(page, '确认')
}

/** The number that the new card is given. */
async function cardNumber(page: Page) {
  const field = page.getByLabel('卡号', { exact: true })
  await expect(field).toHaveValue(/\d/)
  return field.inputValue()
}

test('a visitor who buys a card becomes a member, and has the bonus on the card', async ({ page }) => {
  await openCardForm(page)
  await tap(page, '访客')
  await tap(page, '请选择用户')
  const visitor = page.getByRole('option').first()
  const name = ((await visitor.locator('b').textContent()) ?? '').trim()
  await visitor.click()
  await tap(page, '确认')
  await chooseType(page, '十次卡')
  await fill(page, '请输入优惠加赠', '2')
  await expect(page.getByLabel('实际余额')).toHaveValue('12')
  await operate(page, 'fault', { match: 'POST /store/v1/user_membership_card', delay: 1000, drop: true })
  await button(page, '保存').dblclick()
  await expect(entry(page, name)).toHaveCount(1)
  await expect(entry(page, name)).toContainText('剩余 12次')

  await tap(page, '发卡')
  await tap(page, '请选择用户')
  await fill(page, '搜索昵称/姓名/手机号', name.split('(')[0] ?? '')
  await expect(page.getByRole('option')).toHaveCount(1)
})

test('a card is issued once, though the browser sends the call twice by itself', async ({ page }) => {
  await openCardForm(page)
  await tap(page, '请选择用户')
  await page.getByRole('option').first().click()
  await tap(page, '确认')
  await chooseType(page, '十次卡')
  const number = await cardNumber(page)
  await page.route('**/user_membership_card', async (route) => {
    await route.fetch()
    await route.continue()
  })
  await button(page, '保存').click()
  await expect(entry(page, number)).toHaveCount(1)
})

test('a typed balance stays when the same card type is confirmed again', async ({ page }) => {
  await openCardForm(page)
  await tap(page, '请选择用户')
  await page.getByRole('option').first().click()
  await tap(page, '确认')
  await chooseType(page, '十次卡')
  await page.getByLabel('实际余额').fill('12')
  await tap(page, '卡名称')
  await expect(page.getByRole('option', { selected: true })).toBeVisible()
  await tap(page, '确认')
  const number = await cardNumber(page)
  await button(page, '保存').click()
  await expect(entry(page, number)).toContainText('剩余 12次')
})

test('a date for opening the card later no longer counts when the card is opened at once', async ({ page }) => {
  await openCardForm(page)
  await chooseType(page, '滨江季卡')
  const expiry = page.getByLabel('有效期至', { exact: true })
  await expect(expiry).toHaveValue(/-/)
  const today = await expiry.inputValue()
  await tap(page, '立即开卡')
  await button(page, '特定时间开卡').click()
  await pickDays(page, '开卡日期', 7)
  await tap(page, '特定时间开卡')
  await button(page, '立即开卡').click()
  await expect(expiry).toHaveValue(today)
})

test('the back arrow stays in reach, however far the page of a card is scrolled', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆' })
  await openPage(page, 'pages/manage/card-user/detail?id=1')
  await sees(page, '哈他基础')
  await page.getByRole('article').locator('visible=true').last().scrollIntoViewIfNeeded()
  await back(page)
  await sees(page, '用户会员卡')
})

test('the filter of a card’s classes stays open while its days are chosen, and closes at a tap beside it', async ({ page }) => {
  await openStudio(page, '13800000001', { venue: '滨江馆' })
  await openPage(page, 'pages/manage/card-user/detail?id=1')
  const filter = button(page, '筛选')
  await filter.click()
  await pickDays(page, '上课时间：', -90, 0)
  await expect(filter).toHaveAttribute('aria-expanded', 'true')
  await tap(page, /条上课记录/)
  await expect(filter).toHaveAttribute('aria-expanded', 'true')
  // The tap opens the class as well.
  await entry(page, '已签到').first().click()
  await sees(page, '预约详情')
  await back(page)
  await expect(filter).toHaveAttribute('aria-expanded', 'false')
})
