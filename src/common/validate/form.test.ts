// @vitest-environment happy-dom
import { Field, type FieldInstance, type FieldRule } from 'vant'
import { createApp, h } from 'vue'
import { expect, test, vi } from 'vitest'
import { KINDS } from '@/common/components/number-field/kinds'
import { formRules } from './form'

const store = vi.hoisted(() => ({ areaCode: '86' }))
vi.mock('@/store/modules/common', () => ({ useCommonStore: () => store }))

/** What a form field with this value shows. */
async function messageOf(rules: FieldRule[], modelValue: string | number) {
  let field: FieldInstance | undefined
  const render = () => h(Field, { modelValue, rules, ref: (instance) => void (field ??= instance as FieldInstance) })
  const app = createApp({ render })
  app.mount(document.createElement('div'))
  const failure = await field?.validate()
  app.unmount()
  return failure?.message ?? ''
}

const { mobile, code, alipayAccount, realName, rulesWhole, rulesDigits, rulesDateEnd, rulesYuan } = formRules
test.each<[FieldRule[], string | number, string]>([
  [mobile, '', '请输入手机号'],
  [mobile, '1380000000', '手机号码格式不正确'],
  [mobile, '13800000001', ''],
  [code, '123', '请输入验证码'],
  [code, '1234', ''],
  [alipayAccount, 'a@b.c', '请输入正确账号'],
  [alipayAccount, 'a'.repeat(31), '请输入正确账号'],
  [alipayAccount, '138****0001', '请输入正确账号'],
  [alipayAccount, 'lin@studio.cn', ''],
  [realName, 'Lin', '请输入汉字'],
  [rulesWhole, '', ''],
  [rulesWhole, '1.5', '请输入整数'],
  [rulesDigits('请输入天数'), '', '请输入天数'],
  [rulesDigits('请输入天数'), 0, ''],
  [rulesDigits('请输入天数'), 1.5, '请输入整数'],
  [rulesDigits('请输入天数'), -1, '请输入整数'],
  [rulesYuan, '', ''],
  [rulesYuan, 0.3, ''],
  [rulesYuan, '-5', '请填写正数'],
  [rulesYuan, '12.345', '最多2位小数'],
  [rulesYuan, '1e3', '请输入数字'],
  [KINDS.positive.rules, '0', '请输入正整数'],
  [KINDS.positive.rules, '', ''],
  [KINDS.price.rules, '0.00', '请输入正数(最多2位小数哦)'],
  [KINDS.price.rules, '0.5', ''],
  [rulesDateEnd('请选择每天截至时间', '09:00'), '08:30', '每天截至时间不能设置在开始时间前'],
  [rulesDateEnd('请选择每天截至时间', '09:00'), '21:00', ''],
])('rule set %#', async (rules, value, message) => expect(await messageOf(rules, value)).toBe(message))

test('a phone number is checked by the area code that is chosen at that moment', async () => {
  store.areaCode = '852'
  expect(await messageOf(mobile, '1380000000')).toBe('')
  store.areaCode = '86'
  expect(await messageOf(mobile, '1380000000')).toBe('手机号码格式不正确')
})
