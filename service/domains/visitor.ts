import type { Handlers } from '../handlers'
import { peopleOf } from '../people'

export const visitor: Handlers<'visitor'> = {
  List: (params, context) => peopleOf(context, params, ({ is_membership }) => !is_membership),
}
