import { expect, test, type Page } from '@playwright/test'
import { freshStudio, operate } from './studio'

const seen = (page: Page, text: string | RegExp) => page.getByText(text, { exact: true }).locator('visible=true').first()
const tap = (page: Page, text: string | RegExp) => seen(page, text).click()
const sees = (page: Page, text: string | RegExp) => expect(seen(page, text)).toBeVisible()
/** What is told in passing is gone soon: watched for from the tap on. */
const tells = (page: Page, text: string, action: Promise<unknown>) => Promise.all([sees(page, text), action])
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true').first()
const back = (page: Page) => page.getByLabel('返回').locator('visible=true').click()

/** A member's entry in the list of a class or of its queue. */
const entry = (page: Page, member: string) => page.getByRole('article').filter({ hasText: member }).locator('visible=true')

/** From the login to the booking desk of the first venue. */
async function openDesk(page: Page, phone = '13800000003', venue?: string) {
  await freshStudio(page, { at: '09:30' })
  await page.goto('/')
  await page.getByPlaceholder('请输入手机号').fill(phone)
  await page.getByPlaceholder('请输入密码').fill('studio123')
  await tap(page, '立即登录')
  await tap(page, '同意并继续')
  if (venue) await tap(page, venue)
  await tap(page, '更多')
  await sees(page, '上一周')
}

async function chooseMember(page: Page, field: string, member: string) {
  await tap(page, field)
  await page.getByPlaceholder('搜索昵称/姓名/手机号').fill(member)
  await expect(page.getByRole('option')).toHaveCount(1)
  await page.getByRole('option').click()
  await tap(page, '确认')
}

/** From the login to a class's booking form, with a member whose only card has been found. */
async function startBooking(page: Page, lesson: string) {
  await openDesk(page)
  await tap(page, lesson)
  await tap(page, '添加预约')
  await chooseMember(page, '预约会员', '王梦洁')
  await sees(page, '五十次卡')
}

/** What the card picker of the booking form says about a member's card, from the list of a class and back to it. */
async function cardBalance(page: Page, member: string) {
  await tap(page, '添加预约')
  await chooseMember(page, '预约会员', member)
  await tap(page, '会员卡')
  const balance = await page.getByText('剩余：').textContent()
  await page.getByLabel('关闭').locator('visible=true').click()
  await back(page)
  await tap(page, '确认')
  return balance?.replace(/\s/g, '')
}

test('a member with one card is booked in a few taps, and pays once', async ({ page }) => {
  await openDesk(page)
  await tap(page, '正念冥想')
  expect(await cardBalance(page, '王梦洁')).toBe('剩余：46次')

  await tap(page, '添加预约')
  // Whoever books at once waits for the card to be found, and needn't tap again.
  await operate(page, 'fault', { match: 'support_card', delay: 1500 })
  await chooseMember(page, '预约会员', '王梦洁')
  await operate(page, 'fault', { match: 'workbench/subscribe/', delay: 5000 })
  await button(page, '立即预约').dblclick()
  await expect(entry(page, '王梦洁')).toHaveCount(1, { timeout: 10_000 })
  expect(await cardBalance(page, '王梦洁')).toBe('剩余：45次')
})

test('a booking whose reply is lost is neither lost nor made twice', async ({ page }) => {
  await startBooking(page, '正念冥想')
  // Nor can the service be asked what became of it: the form stays, and the next try asks first.
  await operate(page, 'fault', { match: 'workbench/subscribe', drop: true, times: 2 })
  await tells(page, '网络异常，请稍后重试', tap(page, '立即预约'))
  await tells(page, '该会员已预约本课程', tap(page, '立即预约'))
  await expect(entry(page, '王梦洁')).toHaveCount(1)
  expect(await cardBalance(page, '王梦洁')).toBe('剩余：45次')

  // A second booking on purpose: only the list can tell whether it was made.
  await tap(page, '添加预约')
  await chooseMember(page, '预约会员', '王梦洁')
  await sees(page, '该会员已预约本课程')
  await tap(page, '立即预约')
  await operate(page, 'fault', { match: 'workbench/subscribe/', drop: true })
  await tap(page, '确认预约')
  await tap(page, '我知道了')
  await expect(entry(page, '王梦洁')).toHaveCount(2)
})

test('who leaves the form before the service asks is asked for whom', async ({ page }) => {
  await startBooking(page, '肩颈理疗')
  await operate(page, 'fault', { match: 'workbench/subscribe/', delay: 2000 })
  await tap(page, '立即预约')
  await back(page)
  await tap(page, '确认')
  await sees(page, '团课预约详情')
  await sees(page, '王梦洁 肩颈理疗')
  await tap(page, '确认')
  await expect(entry(page, '王梦洁')).toHaveCount(1)
})

test('left open overnight, the desk shows the new day', async ({ page }) => {
  await openDesk(page)
  const chosen = page.getByRole('button', { pressed: true })
  const today = await chosen.innerText()
  await page.clock.fastForward('15:00:00')
  await expect(chosen).not.toHaveText(today)
  await expect(chosen).toHaveClass(/today/)
})

test('a full class offers its queue, and the first in it moves up', async ({ page }) => {
  await startBooking(page, '肩颈理疗')

  // A tick belongs to the question that it was made for.
  await tap(page, '立即预约')
  await tap(page, '添加到排队')
  await sees(page, '确认排队')
  await tap(page, '取消')
  await tap(page, '立即预约')
  await sees(page, '确认预约')
  await tap(page, '添加到排队')
  // A further question doesn't turn the wish to wait into a booking.
  const question = { status: 701, msg: '课程即将开始，是否继续？', data: null }
  await page.route('**/workbench/subscribe/**', (route) => route.fulfill({ json: question }), { times: 1 })
  await tap(page, '确认排队')
  await sees(page, question.msg)
  await tells(page, '排队成功', tap(page, '确认排队'))
  await sees(page, '团课预约详情')
  await expect(entry(page, '王梦洁')).toHaveCount(0)

  await back(page)
  await tap(page, '当前 3 人在排队')
  await sees(page, '长按拖动')
  await expect(page.getByText(/^排队时间/)).toHaveCount(4)
  const names = () => page.getByRole('article').getByRole('heading').allInnerTexts()
  expect((await names()).findIndex((name) => name.includes('王梦洁'))).toBe(2)
  await drag(page, '王梦洁', '黄嘉树')
  await tells(page, '更新成功', page.mouse.up())
  await page.reload()
  await sees(page, '长按拖动')
  expect((await names())[0]).toContain('王梦洁')

  await page.goto('/#/pages/subscribe/index')
  await tap(page, '肩颈理疗')
  await entry(page, '姜海燕').click()
  await entry(page, '姜海燕').getByText('详情').click()
  await sees(page, '支付信息')
  await button(page, '取消预约').dblclick()
  await tells(page, '取消成功', tap(page, '确认'))
  await sees(page, '取消原因：')
  await back(page)
  await expect(entry(page, '王梦洁')).toContainText('候补成功')
  await entry(page, '王梦洁').getByText('签到', { exact: true }).click()
  await tap(page, '确认')
  await expect(entry(page, '王梦洁')).toContainText('已签到')
  expect(await cardBalance(page, '王梦洁')).toBe('剩余：45次')
})

/** Carries an entry to another's place, where it is still to be dropped. */
async function drag(page: Page, member: string, to: string) {
  const [from, target] = await Promise.all([entry(page, member).boundingBox(), entry(page, to).boundingBox()])
  if (!from || !target) throw new Error('not on the screen')
  // The list can be dragged a moment after it shows: press again until the entry comes along.
  await expect(async () => {
    await page.mouse.up()
    await page.mouse.move(from.x + 150, from.y + 30)
    await page.mouse.down()
    await page.mouse.move(from.x + 150, from.y + 10, { steps: 5 })
    await expect(page.locator('.sortable-fallback')).toBeVisible({ timeout: 1000 })
  }).toPass()
  await page.mouse.move(target.x + 150, target.y + 10, { steps: 15 })
}

test('members are signed in one by one or all at once, and a mistake is undone', async ({ page }) => {
  await openDesk(page)
  await tap(page, '正念冥想')
  expect(await cardBalance(page, '李佳怡')).toBe('剩余：0次')

  await entry(page, '郑晓彤').getByText('签到', { exact: true }).click()
  await tap(page, '确认')
  await expect(entry(page, '郑晓彤')).toContainText('已签到')
  await tap(page, '全部签到')
  await tells(page, '全部签到成功', tap(page, '确认'))
  await expect(entry(page, '李佳怡')).toContainText('已签到')
  await expect(button(page, '全部签到')).toBeDisabled()

  await entry(page, '李佳怡').getByText('取消签到').click()
  await tap(page, '确认')
  await entry(page, '李佳怡').getByText('取消预约').click()
  // No reply: the question stays, and behind it stands what has become of the booking.
  await operate(page, 'fault', { match: 'cancel_subscribe', drop: true })
  await tells(page, '网络异常，请稍后重试', tap(page, '确认'))
  await tap(page, '取消')
  await expect(entry(page, '李佳怡')).toContainText('已取消')
  expect(await cardBalance(page, '李佳怡')).toBe('剩余：1次')
})

test('who may neither sign in nor cancel is offered neither', async ({ page }) => {
  await openDesk(page, '13800000010', '青禾瑜伽·滨江馆')
  await tap(page, '正念冥想')
  await sees(page, '郑晓彤')
  const offers = page.getByText(/^(签到|全部签到|取消预约)$/).locator('visible=true')
  await expect(offers).toHaveCount(0)
  await entry(page, '郑晓彤').click()
  await entry(page, '郑晓彤').getByText('详情').click()
  await sees(page, '支付信息')
  await expect(offers).toHaveCount(0)
})
