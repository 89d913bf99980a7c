import { TransportError } from '@/common/request/errors'
import { confirm, doneWords, lateRefusal, tellFailure, toast, type Question } from '@/shell/feedback'

/**
 * Asks, and sends once the user agrees. Tells whether it was done. Without an answer the question stays for another try;
 * a refusal closes it: the record is no longer what the user saw, and the host shows how it stands.
 */
export async function act(question: string | Question, send: () => Promise<unknown>, success: string) {
  const title = typeof question === 'string' ? '' : question.title
  let isDone = false
  let refusal: unknown
  const outcome = await confirm(question, async () => {
    try {
      await send()
      isDone = true
    } catch (error) {
      if (error instanceof TransportError) throw error
      refusal = error
    }
  })
  if (isDone) void toast.success(doneWords(outcome, success, title))
  else if (refusal) void tellFailure(outcome === 'late' ? lateRefusal(refusal, title) : refusal)
  return isDone
}
