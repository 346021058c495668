import { gunzipSync } from 'node:zlib'
import { expect, it } from 'vitest'
import { packAnswer } from './packAnswer'

const rows = JSON.stringify(Array.from({ length: 200 }, (_, id) => ({ id, name: 'Bowl' })))
const json = { 'content-type': 'application/json' }

it.each<[string, string, Record<string, string>, string, boolean]>([
  ['rows', rows, json, 'gzip, br', true],
  ['a drawing', rows, { 'content-type': 'image/svg+xml' }, 'gzip', true],
  ['a picture', rows, { 'content-type': 'image/png' }, 'gzip', false],
  ['a short answer', '[]', json, 'gzip', false],
  ['a piece of a file', rows, { ...json, 'content-range': 'bytes 0-9/100' }, 'gzip', false],
  ['rows for a program that cannot unpack', rows, json, 'identity', false],
])('sends %s whole, packed or not', async (_, body, headers, accepted, isPacked) => {
  const request = new Request('http://127.0.0.1/', { headers: { 'accept-encoding': accepted } })
  const answer = await packAnswer(request, new Response(body, { status: 206, headers }))
  expect(answer.headers.has('content-encoding')).toBe(isPacked)
  const bytes = Buffer.from(await answer.arrayBuffer())
  expect([answer.status, String(isPacked ? gunzipSync(bytes) : bytes)]).toEqual([206, body])
})
