import type { FieldRule } from 'vant'

export const smsCode: FieldRule[] = [{ required: true, message: '请输入手机验证码' }]

export const newPassword = (missing: string): FieldRule[] => [
  { required: true, message: missing },
  { pattern: /^.{6,16}$/, message: '密码长度在6-16个字符之间' },
]
