import { type Handlers, listOf } from '../../core'

export const mall: Handlers<'mall'> = {
  List: (params, context) => listOf(context, params, context.db.goods),
}
