import { TransportError } from '@/common/request/errors'
import { confirm, doneWords, tellFailure, toast, type Question } from '@/shell/feedback'

/**
 * Asks, and sends once the user agrees. Tells whether it was done. Without an answer the question stays for another try;
 * a refusal closes it: the record is no longer what the user saw, and the host shows how it stands.
 */
export async function act(question: string | Question, send: () => Promise<unknown>, success: string) {
  let isDone = false
  const outcome = await confirm(question, async () => {
    try {
      await send()
      isDone = true
    } catch (error) {
      if (error instanceof TransportError) throw error
      void tellFailure(error)
    }
  })
  if (!isDone) return false
  void toast.success(doneWords(outcome, success, typeof question === 'string' ? '' : question.title))
  return true
}
