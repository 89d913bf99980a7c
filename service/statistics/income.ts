import type { Db } from '../core'
import type { Sum } from './money'

/** The entries of the account book that are to count. */
export const income = ({ accountEntries }: Db): Sum[] =>
  accountEntries
    .filter(({ statistic }) => statistic)
    .map(({ venues_id, is_income, pay_time, amount }) => ({
      venues_id,
      kind: is_income ? 'entry' : 'expense',
      time: pay_time,
      amount,
      payment_method_id: 0,
    }))
