import { setImmediate } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { createService } from './main'
import { createMemory, studioOf } from './studios'

test('a fault hits the next call that arrives, not one that is still being answered', async () => {
  const memory = createMemory()
  const service = createService({ memory, pictures: '' })
  const fault = { match: 'login', delay: 0, drop: false, times: 1 }
  const { readable: body, writable } = new TransformStream()
  const early = service.request('/store/v1/login', { method: 'POST', body, duplex: 'half' } as RequestInit)
  await setImmediate()
  studioOf(memory).faults.push(fault)
  await writable.close()
  await early
  expect(fault.times).toBe(1)
  await service.request('/store/v1/login', { method: 'POST' })
  expect(fault.times).toBe(0)
})
