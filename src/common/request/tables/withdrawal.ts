import { entry, value, type Id } from '../entry'

export const withdrawal = {
  send: entry({ method: 'get', url: 'send_withdrawal_code' }),
  record: entry({ method: 'get', url: 'withdraw' }),
  confirm: entry({ method: 'post', url: 'withdraw' }),
  Log: entry({ method: 'get', url: 'app/money_record' }),
  Message: entry({ method: 'get', url: 'app/wallet' }),
  Info: entry<unknown, { id: Id }>({ method: 'get', url: 'app/money_record', route: [value('id')] }),
}
