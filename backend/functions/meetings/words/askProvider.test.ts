import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import type { Sql } from '~/backend/server/database/database'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import extractItems from '~/backend/functions/meetings/notetaker-extract-action-items'

let answer: string | undefined
const provider = createServer((_, response) => {
  if (answer === undefined) return response.writeHead(503).end()
  return response.end(JSON.stringify({ choices: [{ message: { content: answer } }] }))
})
beforeAll(() => new Promise<void>((done) => provider.listen(0, '127.0.0.1', done)))
beforeEach(() => {
  vi.stubEnv('AI_GATEWAY_URL', `http://127.0.0.1:${(provider.address() as AddressInfo).port}`)
})
afterAll(() => void provider.close())

const sql = { query: async () => [{ isLeft: true, is_enabled: true, rollout_percentage: null }] } as unknown as Sql
const ask = () =>
  extractItems({
    request: new Request('http://backend', {
      method: 'POST',
      body: JSON.stringify({ text: "Maya: I'll send the price list by Friday.", today: '2026-01-14' }),
    }),
    userId: 'maya',
    caller: { role: 'authenticated', claims: { app_metadata: { tenant_id: 'w' } } },
    asCaller: (work: (one: Sql) => Promise<unknown>) => work(sql),
    backend: { database: sql },
  } as unknown as FunctionCall)

it('takes what the provider found, and looks itself where that fails', async () => {
  answer = '{"actionItems": [{"text": "Send the price list", "assignee": "Maya", "priority": 1}]}'
  expect(await ask()).toMatchObject({ actionItems: [{ text: 'Send the price list', assignee: 'Maya' }] })
  for (const failure of [undefined, 'I cannot help with that.']) {
    answer = failure
    expect(await ask()).toMatchObject({ actionItems: [{ text: "I'll send the price list by Friday." }] })
  }
})
