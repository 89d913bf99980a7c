import { expect, test } from 'vitest'
import { delay, taskDemand } from './tasks'

test('tasks run in order, a few at once, past failures and only one time', async () => {
  const started: number[] = []
  let running = 0
  let most = 0
  const run = taskDemand(
    [30, 5, 5, 5].map((milliseconds, i) => async () => {
      started.push(i)
      most = Math.max(most, ++running)
      await delay(milliseconds)
      running--
      if (i === 1) throw new Error('refused')
      return i
    }),
    2,
  )
  const [outcomes] = await Promise.all([run(), run()])
  expect(outcomes.map((outcome) => (outcome.status === 'fulfilled' ? outcome.value : 'failed'))).toEqual([0, 'failed', 2, 3])
  expect({ started, most }).toEqual({ started: [0, 1, 2, 3], most: 2 })
})
