import { EventEmitter } from 'node:events'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { WebSocket } from 'ws'
import { signToken } from '~/backend/server/auth/tokens'
import type { Database, Sql } from '~/backend/server/database/database'
import { Channels } from './channels'
import { serveSocket } from './clientSocket'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const signingKey = 'a key for this test'

/** A client in two channels whose token lasts an hour, and a database that says which of them are open to it. */
async function joinTwo() {
  const open = new Set(['kiln', 'glaze'])
  const query = async (_text: string, [topics]: [string[]]) =>
    topics.filter((topic) => open.has(topic)).map((topic) => ({ topic }))
  const database = {
    transaction: async (_caller: unknown, work: (sql: Sql) => unknown) => work({ query } as unknown as Sql),
  }
  const out: string[] = []
  const send = (text: string) => {
    const [, , topic, event] = JSON.parse(text)
    if (event === 'phx_error') out.push(topic)
  }
  const socket = Object.assign(new EventEmitter(), {
    OPEN: 1,
    readyState: 1,
    bufferedAmount: 0,
    send,
    terminate: () => {},
  })
  const rows = { watch: async () => new Set<string>(), close: () => {} }
  serveSocket(socket as unknown as WebSocket, new Channels(), {
    database: database as unknown as Database,
    signingKey,
    rows,
  })
  const token = signToken({ sub: 'maya', exp: Date.now() / 1000 + 3600 }, signingKey)
  for (const topic of ['kiln', 'glaze']) {
    const payload = { config: { private: true }, access_token: token }
    socket.emit('message', Buffer.from(JSON.stringify(['1', '1', `realtime:${topic}`, 'phx_join', payload])), false)
  }
  await vi.advanceTimersByTimeAsync(1000)
  return { open, out }
}

it('puts a client out of a channel within a minute after its right has ended, and leaves it in the others', async () => {
  const { open, out } = await joinTwo()
  await vi.advanceTimersByTimeAsync(120_000)
  expect(out).toEqual([])
  open.delete('kiln')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(out).toEqual(['realtime:kiln'])
})

it('puts a client out as soon as its token has run out, also one that sends nothing', async () => {
  const { out } = await joinTwo()
  await vi.advanceTimersByTimeAsync(3_601_000)
  expect(out).toEqual(['realtime:kiln', 'realtime:glaze'])
})
