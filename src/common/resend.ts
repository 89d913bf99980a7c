import { QUESTIONS, ServiceError } from '@/common/request/errors'
import type { Reply } from '@/common/request/http'
import type { Flag } from '@/records/common'
import { confirm } from '@/shell/feedback'
import { whereabouts } from '@/shell/navigation'

/** For what is sent after a while: whether the user is still where they tapped. */
let isStillThere: (() => boolean) | undefined
export function sendFrom<Result>(isThere: () => boolean, send: () => Result) {
  isStillThere = isThere
  try {
    return send()
  } finally {
    isStillThere = undefined
  }
}

/** Many questions are about bookings that are cancelled along: beside them "取消" could mean those. */
const ask = ({ msg }: ServiceError) => confirm({ content: msg, cancelText: '返回' })

/**
 * Sends, shows the question that the service may have, and sends again with `force` 1 once the user agrees.
 * When the user says no, the refusal is thrown; so it is when they have gone on to somebody else, whom they would take it for.
 */
export async function resendOnConfirm<Data>(
  send: (force: Flag) => Promise<Reply<Data>>,
  agree?: (question: ServiceError) => Promise<boolean>,
): Promise<Reply<Data>> {
  const isThere = isStillThere ?? whereabouts()
  for (let force: Flag = 0; ; force = 1) {
    try {
      return await send(force)
    } catch (error) {
      if (!(error instanceof ServiceError) || !QUESTIONS.includes(error.status)) throw error
      if (!agree && !isThere()) throw error
      error.isMet = true
      if (!(await (agree ?? ask)(error))) throw error
    }
  }
}
