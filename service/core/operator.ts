import type { Studio } from '../server/studios'
import type { Params } from './handlers'

/**
 * What happens outside the app, such as members who book and payments that arrive. People do it on the page `/operator`, browser
 * tests by a call. Each subject has its own actions in its `operator.ts`.
 */
export interface OperatorPart {
  /** By the last part of their address: `operate(page, 'member-book', { phone, class_schedule_id })`. */
  actions: Record<string, OperatorAction>
  /** What the page shows and browser tests read, under names that the subject chooses. */
  state?(studio: Studio, now: Date): Record<string, unknown>
  forms?: OperatorForm[]
}

export type OperatorAction = (studio: Studio, params: Params, now: Date) => unknown

/** One line of the page: fields, then buttons. */
export interface OperatorForm {
  title: string
  /** `choices` names a list of `{ value, text }` in the state. */
  fields: { name: string; label: string; choices?: string }[]
  /** What a button sends besides the fields stands in `body`. */
  buttons: { text: string; action: string; body?: Params }[]
}
