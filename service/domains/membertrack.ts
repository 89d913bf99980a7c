import type { Handlers } from '../handlers'

/** Empty spreadsheets to fill in and import. */
export const membertrack: Handlers<'membertrack'> = {
  Down: () => [['会员姓名', '手机号', '性别', '生日', '入会时间', '备注']],
  DownCard: () => [['会员姓名', '手机号', '卡名称', '卡号', '开卡日期', '到期日期', '剩余次数或余额', '备注']],
}
