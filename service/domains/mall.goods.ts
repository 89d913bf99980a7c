import type { Handlers } from '../handlers'
import { listOf } from '../rights'

export const mall: Handlers<'mall'> = {
  List: (params, context) => listOf(context, params, context.db.goods),
}
