import { expect, test } from 'vitest'
import { classifyEdgeError, parseErrorDetail } from './edgeErrors'

test('what services say of each other is read to its message', () => {
  const quoted = 'Reading failed — {"error": {"message": "No such host", "code": "dns"}}'
  expect(parseErrorDetail(quoted)).toEqual({ detail: 'No such host', code: 'dns' })
  expect(parseErrorDetail('Reading failed: {broken}')).toEqual({ detail: 'Reading failed' })
  expect(parseErrorDetail('  ')).toEqual({})
})

test('only what can end otherwise is worth another try', async () => {
  const answer = (status: number) => ({
    name: 'FunctionsHttpError',
    message: '',
    context: Response.json({ error: 'No' }, { status }),
  })
  expect(await classifyEdgeError(answer(504))).toMatchObject({ kind: 'timeout', retryable: true, rawDetail: 'No' })
  expect(await classifyEdgeError(answer(403))).toMatchObject({ kind: 'refused', retryable: false })
  const relay = Object.assign(new Error('whatever'), { name: 'FunctionsRelayError' })
  expect(await classifyEdgeError(relay)).toEqual({ kind: 'network', retryable: true })
})
