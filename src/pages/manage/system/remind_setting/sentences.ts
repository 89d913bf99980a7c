import { codeTable } from '@/records/common'
import type { ReminderKind } from '@/records/studio'

/** What stands before and after a reminder's number. */
export const sentences: Record<ReminderKind, [before: string, after: string]> = codeTable(
  {
    birthday: ['会员生日前', '天提醒'],
    disappear: ['会员连续', '天未上课提醒'],
    anniversary: ['会员入会纪念日前', '天提醒'],
    expire: ['有效期剩余', '天提醒'],
    number_card_limit: ['次数卡余额不足', '次提醒'],
    value_card_limit: ['储值卡余额不足', '元提醒'],
    open_card: ['开卡日期前', '天提醒'],
    leave_expire: ['请假截止日期前', '天提醒'],
  },
  ['', ''],
)
