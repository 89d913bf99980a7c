import { reactive } from 'vue'
import { expect, test, vi } from 'vitest'
import { useInstantSave } from './useInstantSave'

vi.mock('@/shell/feedback', () => ({
  attempt: (action: () => Promise<unknown>) =>
    action().then(
      () => true,
      () => false,
    ),
}))

/** A switch that is off, and a service that answers when told to. */
function reminder() {
  const row = reactive({ id: 1, status: 0 })
  const sent: number[] = []
  const answers: ((accepted: boolean) => void)[] = []
  const change = useInstantSave<typeof row>(({ status }) => {
    sent.push(status)
    return new Promise<void>((resolve, reject) => answers.push((accepted) => (accepted ? resolve() : reject(new Error()))))
  })
  const answer = async (accepted: boolean) => {
    answers.shift()?.(accepted)
    await vi.waitFor(() => {})
  }
  return { row, sent, answer, press: () => void change(row, { status: row.status ? 0 : 1 }) }
}

test.each([
  ['one tap, refused', 1, [false], [1], 0],
  ['two quick taps: the second is sent after the first', 2, [true, true], [1, 0], 0],
  ['two quick taps, the first refused: nothing is left to send', 2, [false], [1], 0],
  ['three quick taps end where the first one led', 3, [true], [1], 1],
  ['two quick taps, the second refused', 2, [true, false], [1, 0], 1],
])('%s', async (_, taps, answers, sent, status) => {
  const switched = reminder()
  for (let tap = 0; tap < taps; tap++) switched.press()
  for (const accepted of answers) await switched.answer(accepted)
  expect(switched.sent).toEqual(sent)
  expect(switched.row.status).toBe(status)
})
