import type { SmsAllowance } from '@/records/studio'
import { entry, value, type Id } from '../entry'

export const sms = {
  package: entry({ method: 'get', url: 'sms_plan' }),
  order: entry({ method: 'get', url: 'sms_recharge_order' }),
  record: entry({ method: 'get', url: 'sms_record' }),
  buy: entry({ method: 'post', url: 'sms_plan' }),
  allowance: entry<SmsAllowance>({ method: 'get', url: 'sms/index' }),
  Templte: entry({ method: 'get', url: 'sms_template' }),
  Puttemplte: entry<unknown, { id: Id }>({ method: 'put', url: 'sms_template', route: [value('id')] }),
  NewTemplte: entry({ method: 'get', url: 'sms_templates' }),
  WxTempte: entry({ method: 'get', url: 'wechat_templates' }),
  PutTemplte: entry<unknown, { id: Id }>({ method: 'put', url: 'wechat_template', route: [value('id')] }),
}
