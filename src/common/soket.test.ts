import { once } from 'node:events'
import type { AddressInfo } from 'node:net'
import { expect, test, vi } from 'vitest'
import { WebSocket, WebSocketServer } from 'ws'
import { storage } from '@/platform/storage'
import { SocketClient, soketApi } from './soket'

test('the address holds encoded values and no token', () => {
  const url = soketApi.setUrl('active_sign', { appid: 'a&b', event_id: 9 })
  expect(url).toMatch(/^wss?:.+\/swoole\/store\/offline_event\/sign_in_count\?appid=a%26b&event_id=9$/)
  expect(soketApi.setUrl('active_sign')).not.toContain('?')
})

test('logs in with the first frame, then listens for records', async () => {
  vi.stubGlobal('WebSocket', WebSocket)
  storage.set('token', 'secret')
  const server = new WebSocketServer({ port: 0 })
  const heard: string[] = []
  server.on('connection', (socket) =>
    socket.on('message', (frame) => {
      heard.push(String(frame))
      if (heard.length < 2) return
      for (const answer of ['handshake', '<html>', 'null', '{"sign_in":"3","total":"10"}']) socket.send(answer)
    }),
  )
  await once(server, 'listening')

  const client = new SocketClient(`ws://localhost:${(server.address() as AddressInfo).port}`)
  client.createSoket()
  client.holdSoket()
  const records: object[] = []
  await new Promise<void>((resolve) => client.onMessage((record) => resolve(void records.push(record))))

  const dropped = new Promise((resolve) => client.onLive(resolve))
  for (const socket of server.clients) socket.terminate()
  expect(await dropped).toBe(false)
  client.closeTime()
  client.onClose()
  server.close()

  expect(heard).toEqual(['{"token":"secret"}', 'handshake'])
  expect(records).toEqual([{ sign_in: 3, total: 10 }])
})

test('reports unanswered heartbeats, though the connection looks open', () => {
  vi.useFakeTimers()
  const socket = Object.assign(new EventTarget(), { readyState: 1, send: () => {}, close: () => {} })
  vi.stubGlobal(
    'WebSocket',
    Object.assign(
      function () {
        return socket
      },
      { OPEN: 1 },
    ),
  )
  const client = new SocketClient('')
  const told: boolean[] = []
  client.createSoket()
  client.holdSoket()
  client.onLive((isLive) => told.push(isLive))
  const answer = () => socket.dispatchEvent(new MessageEvent('message', { data: 'handshake' }))
  answer()
  vi.advanceTimersByTime(6000)
  expect(told).toEqual([true])
  vi.advanceTimersByTime(6000)
  answer()
  expect(told).toEqual([true, false, true])
  client.closeTime()
  vi.useRealTimers()
})
