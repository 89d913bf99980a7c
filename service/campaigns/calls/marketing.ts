import { type Handlers, listOf } from '../../core'

export const marketing: Handlers<'marketing'> = {
  MixList: (params, context) => listOf(context, params, context.db.cardCombos),
}
