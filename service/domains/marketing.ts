import type { Handlers } from '../handlers'
import { listOf } from '../rights'

export const marketing: Handlers<'marketing'> = {
  MixList: (params, context) => listOf(context, params, context.db.cardCombos),
}
