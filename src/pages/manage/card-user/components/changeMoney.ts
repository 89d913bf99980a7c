import { CARD_OPERATIONS, type CardChange } from '@/records/member-card'

const { renew, upgrade, refund } = CARD_OPERATIONS

/** What a change of a card has cost or given back, by the names that its form has for the sums. Nothing where no money moved. */
export function changeMoney(change: CardChange) {
  const { user_membership_card_status_id: code, poundage, remaining } = change
  const fee = code === refund.code ? '退卡手续费' : code === renew.code || code === upgrade.code ? '实收金额' : '手续费'
  const sums: [name: string, yuan: number][] = [
    ['现卡折价', code === refund.code || code === upgrade.code ? remaining : 0],
    [fee, poundage],
    ['协议退款金额', change.refund],
  ]
  return sums.flatMap(([name, yuan]) => (yuan > 0 ? [`${name}：${yuan}元`] : [])).join('，')
}
