import { once } from 'node:events'
import type { AddressInfo } from 'node:net'
import { expect, test } from 'vitest'
import { WebSocket, WebSocketServer } from 'ws'
import { addChannel, connectSocket } from './sockets'
import { createMemory, studioOf } from './studios'
import { issueTokens } from './tokens'

test('tells changed figures to those who work for the brand, and closes on everybody else', async () => {
  addChannel('rooms', ({ classrooms }) => ({ count: classrooms.length }))
  const memory = createMemory()
  const { db } = studioOf(memory)
  const server = new WebSocketServer({ port: 0 })
  server.on('connection', (socket, request) => connectSocket(socket, request, memory))
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo

  const listen = async (appid: number, token: string) => {
    const socket = new WebSocket(`ws://localhost:${port}/swoole/store/rooms?appid=${appid}`)
    await once(socket, 'open')
    socket.send(JSON.stringify({ token }))
    return socket
  }
  const { token: coach } = issueTokens(2, new Date())
  expect((await once(await listen(1001, 'nobody'), 'close'))[0]).toBe(4401)
  expect((await once(await listen(1002, coach), 'close'))[0]).toBe(4403)

  const socket = await listen(1001, coach)
  socket.send('handshake')
  expect(String((await once(socket, 'message'))[0])).toBe('handshake')
  db.classrooms.pop()
  expect(String((await once(socket, 'message'))[0])).toBe(`{"count":${db.classrooms.length}}`)
  socket.terminate()
  server.close()
})
