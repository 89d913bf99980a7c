import { type Handlers, removeAll, text } from '../../core'
import { readChatCode } from '../chat-accounts'

export const user: Handlers<'user'> = {
  /** The newest binding is the one that money goes to. */
  WechatBind({ code }, { db, staff }) {
    const account = readChatCode(text(code, '请先授权'))
    removeAll(db.payoutAccounts, (other) => other.staff === staff.id)
    db.payoutAccounts.push({ appid: staff.appid, staff: staff.id, ...account })
    return { openid: account.openid }
  },
}
