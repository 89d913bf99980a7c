import { ServiceError, TransportError } from '@/common/request/errors'
import type { Reply } from '@/common/request/http'
import { confirm, type Question } from '@/shell/feedback'
import { useFinish, type WayBack } from './useFinish'

interface Deletion<Given extends unknown[], Answer extends Reply> {
  /** A text, or a `<heye-dialog>` whose body holds a tick box or more: `useTemplateRef('dialog')`. */
  question: string | Question | { readonly value: { ask: (action: () => unknown) => Promise<boolean> } | null }
  send: (...given: Given) => Promise<Answer>
  /** Told in place of the service's answer. */
  done?: string
  wayBack?: WayBack
}

/**
 * Deletes a record after a question, tells so, and leaves its page. Gives the service's reply, or nothing when it wasn't
 * deleted. In a list: `wayBack: 0`, and `if (await remove(row)) list.remove(row.id)`.
 */
export function useDeletion<Given extends unknown[], Answer extends Reply>({
  question,
  send,
  done,
  wayBack,
}: Deletion<Given, Answer>) {
  const finish = useFinish(wayBack)
  let isUnsure = false

  /** A try without an answer may have worked: what the next one doesn't find is deleted. */
  async function sendOnce(...given: Given): Promise<Reply> {
    try {
      return await send(...given)
    } catch (error) {
      if (isUnsure && error instanceof ServiceError && error.status === 404) return { status: 200, msg: '删除成功', data: null }
      isUnsure ||= error instanceof TransportError
      throw error
    }
  }

  return async (...given: Given) => {
    let sent: Promise<Reply> | undefined
    const remove = () => (sent = sendOnce(...given))
    if (typeof question === 'object' && 'value' in question) await question.value?.ask(remove)
    else await confirm(question, remove)
    // Whoever has closed the question before a slow answer is told all the same.
    const reply = await sent?.catch(() => undefined)
    if (reply) await finish(done ?? reply.msg)
    return reply
  }
}
