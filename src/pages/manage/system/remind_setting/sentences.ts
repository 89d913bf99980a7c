import { codeTable } from '@/records/common'
import type { ReminderKind } from '@/records/studio'

/** What stands before and after a reminder's number. */
export const sentences: Record<ReminderKind, { before: string; after: string }> = codeTable(
  {
    birthday: { before: '会员生日前', after: '天提醒' },
    disappear: { before: '会员连续', after: '天未上课提醒' },
    anniversary: { before: '会员入会纪念日前', after: '天提醒' },
    expire: { before: '有效期剩余', after: '天提醒' },
    number_card_limit: { before: '次数卡余额不足', after: '次提醒' },
    value_card_limit: { before: '储值卡余额不足', after: '元提醒' },
    open_card: { before: '开卡日期前', after: '天提醒' },
    leave_expire: { before: '请假截止日期前', after: '天提醒' },
  },
  { before: '', after: '' },
)
