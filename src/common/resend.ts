import { ServiceError } from '@/common/request/errors'
import type { Reply } from '@/common/request/http'
import type { Flag } from '@/records/common'
import { confirm } from '@/shell/feedback'

/** The service doesn't refuse for good: 701 asks whether to go on, 702 offers the queue as well. */
const QUESTIONS = [701, 702]

/**
 * Sends, shows the question that the service may have, and sends again with `force` 1 once the user agrees.
 * When the user says no, the refusal is thrown.
 */
export async function resendOnConfirm<Data>(
  send: (force: Flag) => Promise<Reply<Data>>,
  agree: (question: ServiceError) => Promise<boolean> = ({ msg }) => confirm(msg),
): Promise<Reply<Data>> {
  for (let force: Flag = 0; ; force = 1) {
    try {
      return await send(force)
    } catch (error) {
      if (!(error instanceof ServiceError) || !QUESTIONS.includes(error.status)) throw error
      error.isMet = true
      if (!(await agree(error))) throw error
    }
  }
}
