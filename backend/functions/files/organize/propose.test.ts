/*
 * Runs `propose` against a local HTTP server that plays the AI provider, with a database that
 * answers by patterns. Each test sets `answer` before the call, and `asked` keeps the last request
 * body so that a test can look into it.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import type { Sql } from '~/backend/server/database/database'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { propose } from './propose'

/**
 * While this is undefined the server replies with 503.
 */
let answer: string | undefined
let asked = ''
const provider = createServer((request, response) => {
  void request.toArray().then((pieces) => {
    asked = Buffer.concat(pieces).toString()
    if (answer === undefined) return response.writeHead(503).end()
    response.end(JSON.stringify({ choices: [{ message: { content: answer } }] }))
  })
})
// Port 0 lets the system pick a free one, so the address is known only once the server listens.
beforeAll(() => new Promise<void>((done) => provider.listen(0, '127.0.0.1', done)))
beforeEach(() => {
  vi.stubEnv('AI_GATEWAY_URL', `http://127.0.0.1:${(provider.address() as AddressInfo).port}`)
})
afterAll(() => void provider.close())

const file = { id: 'f', name: 'IMG_1.jpg', title: null, tags: ['Blue'], folder_id: 'shop', thumb: 'small.webp' }
/**
 * The first pattern found in a query decides its rows. Queries that match none get an empty list,
 * so here there are no neighbours and no known tags.
 */
const rows: [table: RegExp, rows: object[]][] = [
  [/from folders/, ['glazes', 'shop'].map((id) => ({ id, name: id }))],
  [/storage.objects/, [{ version: 'v', size: 3, type: 'image/webp' }]],
  [/internal.spend/, [{ isLeft: true }]],
]
const sql = { query: async (text: string) => rows.find(([table]) => table.test(text))?.[1] ?? [] } as Sql
const call = {
  asCaller: (work: (one: Sql) => Promise<unknown>) => work(sql),
  backend: { database: sql, files: { read: () => new Blob(['abc']).stream() } },
} as unknown as FunctionCall

it('shows the provider a small picture, and takes tags that are new, a known folder and a title from it', async () => {
  // Words before the JSON must not matter. `blue` falls away because the file has `Blue`, and
  // folder 0 is `glazes`.
  answer = 'Here: {"tags": ["blue", "vase"], "folder": 0, "title": "Blue vase"}'
  expect(await propose(call, 'w', file)).toMatchObject({ tags: ['vase'], folder_id: 'glazes', title: 'Blue vase' })
  expect(asked).toContain('data:image/webp;base64,YWJj')
  // Where it lies already, and one that there is not.
  for (const folder of [1, 7]) {
    // Number 1 is `shop`, where the file is; 7 is past the end of the two folders.
    answer = JSON.stringify({ tags: [], folder })
    expect((await propose(call, 'w', file)).folder_id).toBeUndefined()
  }
})

it('fails with the provider, and makes nothing of an answer that is none', async () => {
  answer = undefined
  await expect(propose(call, 'w', file)).rejects.toThrow('The AI provider gave no answer')
  answer = 'I cannot help with that.'
  await expect(propose(call, 'w', file)).rejects.toThrow('could not be read')
})
