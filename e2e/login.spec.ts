import { expect, test, type Page } from '@playwright/test'
import { freshStudio, operate, operatorState, smsCode } from './studio'

const tap = (page: Page, text: string) => page.getByText(text, { exact: true }).locator('visible=true').click()
const fill = (page: Page, placeholder: string, value: string) =>
  page.getByPlaceholder(placeholder).locator('visible=true').fill(value)
const sees = (page: Page, text: string) => expect(page.getByText(text).locator('visible=true').first()).toBeVisible()

async function chooseAreaCode(page: Page, country: string) {
  await page.getByLabel('选择区号').locator('visible=true').click()
  await tap(page, country)
}

/** From the login page by a code that was sent to the phone. */
async function enterByCode(page: Page, phone: string) {
  await tap(page, '验证码登录')
  await fill(page, '请输入手机号', phone)
  await tap(page, '获取验证码')
  await tap(page, '同意并继续')
  await sees(page, '短信验证码已发送至')
  await page.getByLabel('验证码').fill(await smsCode(page, phone))
  await tap(page, '验证')
}

async function enterByPassword(page: Page, phone: string, password: string) {
  await fill(page, '请输入手机号', phone)
  await fill(page, '请输入密码', password)
  await tap(page, '立即登录')
  const consent = page.getByText('同意并继续')
  if (await page.getByRole('checkbox', { checked: false }).isVisible()) await consent.click()
}

/** Tells afterwards where the app has been. */
function watchAddresses(page: Page) {
  const seen = new Set<string>()
  page.on('framenavigated', (frame) => seen.add(frame.url()))
  return () => [...seen].join('\n')
}

test('a password opens the app on a new phone, after the agreements', async ({ page }) => {
  await freshStudio(page, { at: '09:30' })
  await page.goto('/')

  await chooseAreaCode(page, '香港')
  await sees(page, '+852')
  await chooseAreaCode(page, '中国')
  await sees(page, '+86')

  await fill(page, '请输入手机号', '13800000001')
  await fill(page, '请输入密码', 'wrong-one')
  await tap(page, '立即登录')
  await page.getByRole('dialog').getByText('《隐私协议》').click()
  await expect(page).toHaveURL(/webview/)
  await page.goBack()
  await tap(page, '不同意')
  await expect(page.getByRole('checkbox')).not.toBeChecked()
  await tap(page, '立即登录')
  await tap(page, '同意并继续')
  await sees(page, '账号或密码错误')

  await fill(page, '请输入密码', 'studio123')
  await tap(page, '立即登录')
  await tap(page, '青禾瑜伽·滨江馆')
  await expect(page).toHaveURL(/#\/pages\/index\/index$/)
  await sees(page, '今日预约')
})

test('an owner from abroad registers a brand, and enters it once it is approved', async ({ page }) => {
  await freshStudio(page, { at: '09:30' })
  const addresses = watchAddresses(page)
  const phone = '51234567'
  await page.goto('/')

  await chooseAreaCode(page, '香港')
  await enterByCode(page, phone)
  await tap(page, '馆主/管理者')
  await fill(page, '请设置登录密码', 'sunrise1')
  await tap(page, '下一步')
  await page.getByPlaceholder(/请输入品牌名称/).fill('晨光普拉提')
  await tap(page, '行业类型')
  await tap(page, '普拉提')
  await tap(page, '确定')
  await tap(page, '下一步')
  await sees(page, '提交成功')

  const [request] = (await operatorState(page)).brandRequests
  expect(request).toMatchObject({ phone, area_code: '852', industry: 20 })
  await operate(page, 'brand-requests', { id: request?.id, approve: true })

  await tap(page, '返回登录')
  await chooseAreaCode(page, '香港')
  await enterByPassword(page, phone, 'sunrise1')
  await expect(page).toHaveURL(/#\/pages\/index\/index$/)
  expect(addresses()).toContain('codeInput')
  expect(addresses()).not.toContain(phone)
})

test('a coach asks to join a brand, and reads why not', async ({ page }) => {
  await freshStudio(page, { at: '09:30' })
  const phone = '13911112222'
  await page.goto('/')

  await tap(page, '免费注册')
  await tap(page, '教师/员工')
  await fill(page, '请输入手机号', phone)
  await tap(page, '获取验证码')
  await sees(page, '秒后重新获取')
  await fill(page, '请输入验证码', await smsCode(page, phone))
  await fill(page, '请输入品牌ID', '7')
  await tap(page, '下一步')
  await tap(page, '同意并继续')
  await sees(page, '品牌不存在，请核对品牌ID')
  await tap(page, '知道了')
  await fill(page, '请输入品牌ID', '1001')
  await tap(page, '下一步')
  await tap(page, '确认无误')

  await fill(page, '请输入', '周末')
  const chooser = page.waitForEvent('filechooser')
  await page.getByLabel('添加头像').click()
  await tap(page, '从相册选择')
  await (await chooser).setFiles('public/static/logo.png')
  await expect(page.getByLabel('更换头像').locator('img')).toBeVisible()
  await tap(page, '提交申请')
  await sees(page, '已提交至馆主审核')

  const [request] = (await operatorState(page)).joinRequests
  expect(request).toMatchObject({ phone, real_name: '周末', avatar: expect.stringContaining('upload/') })
  await operate(page, 'join-requests', { id: request?.id, approve: false, reason: '请先到店面试' })

  await tap(page, '返回登录')
  await enterByCode(page, phone)
  await sees(page, '请先到店面试')
  await tap(page, '我知道了')
  await expect(page.getByText('请先到店面试')).toHaveCount(0)
})

test('a forgotten password gives way to a new one', async ({ page }) => {
  await freshStudio(page, { at: '09:30' })
  const phone = '13800000004'
  await page.goto('/')

  await fill(page, '请输入手机号', phone)
  await tap(page, '忘记密码')
  await tap(page, '获取验证码')
  await sees(page, '秒后重新获取')
  await fill(page, '请输入验证码', await smsCode(page, phone))
  await fill(page, '请输入新密码', 'quiet-lake')
  await fill(page, '请重复输入新密码', 'quiet-lane')
  await tap(page, '提交')
  await sees(page, '两次密码不一致')
  await fill(page, '请重复输入新密码', 'quiet-lake')
  await tap(page, '提交')
  await tap(page, '返回登录')

  await enterByPassword(page, phone, 'studio123')
  await sees(page, '账号或密码错误')
  await enterByPassword(page, phone, 'quiet-lake')
  await expect(page).toHaveURL(/#\/pages\/index\/index$/)
})

test('a code that could not be sent can be asked for again', async ({ page }) => {
  await freshStudio(page, { at: '09:30' })
  await operate(page, 'fault', { match: '/send_code', drop: true })
  await page.goto('/')

  await tap(page, '验证码登录')
  await fill(page, '请输入手机号', '13800000004')
  await tap(page, '获取验证码')
  await tap(page, '同意并继续')
  await tap(page, '重新获取')
  await sees(page, '短信验证码已发送至')
  await page.getByLabel('验证码').fill(await smsCode(page, '13800000004'))
  await tap(page, '验证')
  await expect(page).toHaveURL(/#\/pages\/index\/index$/)
})
