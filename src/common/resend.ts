import { QUESTIONS, ServiceError } from '@/common/request/errors'
import type { Reply } from '@/common/request/http'
import type { Flag } from '@/records/common'
import { confirm } from '@/shell/feedback'

/**
 * Sends, shows the question that the service may have, and sends again with `force` 1 once the user agrees.
 * When the user says no, the refusal is thrown. Many are about bookings that are cancelled along: "取消" could mean them.
 */
export async function resendOnConfirm<Data>(
  send: (force: Flag) => Promise<Reply<Data>>,
  agree: (question: ServiceError) => Promise<boolean> = ({ msg }) => confirm({ content: msg, cancelText: '返回' }),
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
