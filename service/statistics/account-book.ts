import type { Flag } from '@/records/common'
import type { EntryType } from '@/records/statistics'
import { icon } from './icons'

/** An entry as it is stored; its type and who saved it are looked up. */
export interface StoredEntry {
  id: number
  venues_id: number
  is_income: Flag
  type: number
  amount: number
  pay_time: string
  statistic: Flag
  remark: string
  store_user_id: number
  update_time: string
}

const type = (id: number, is_income: Flag, text: string, name: string): EntryType => ({
  id,
  is_income,
  text,
  icon: icon(name, '#8a9099'),
  icon_clicked: icon(name, '#ffffff'),
})

export const entryTypes: EntryType[] = [
  type(1, 0, '房租', 'home-2-bold'),
  type(2, 0, '水电', 'bolt-bold'),
  type(3, 0, '工资', 'wallet-money-bold'),
  type(4, 0, '采购', 'cart-large-2-bold'),
  type(5, 0, '维修', 'settings-minimalistic-bold'),
  type(6, 0, '推广', 'volume-loud-bold'),
  type(7, 0, '保洁', 'washing-machine-bold'),
  type(8, 0, '餐饮', 'cup-hot-bold'),
  type(9, 0, '交通', 'bus-bold'),
  type(10, 0, '其他', 'menu-dots-circle-bold'),
  type(11, 1, '商品销售', 'bag-4-bold'),
  type(12, 1, '场地出租', 'key-minimalistic-square-bold'),
  type(13, 1, '培训', 'square-academic-cap-bold'),
  type(14, 1, '赞助', 'gift-bold'),
  type(15, 1, '其他', 'menu-dots-circle-bold'),
]
