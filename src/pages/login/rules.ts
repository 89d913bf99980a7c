import type { FieldRule } from 'vant'

export const smsCodeRules: FieldRule[] = [{ required: true, message: '请输入手机验证码' }]

export const newPasswordRules = (requiredMessage: string): FieldRule[] => [
  { required: true, message: requiredMessage },
  { pattern: /^.{6,16}$/, message: '密码长度在6-16个字符之间' },
]
