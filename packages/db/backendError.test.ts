import { expect, it } from 'vitest'
import { errorMessageOf, httpStatusOf, normalizeBackendError, readEdgeFunctionError } from './backendError'
import { describeValueForLog, formatErrorForLog } from './logText'

it.each([
  [
    { message: '', error: 'No such label', code: 42, status: '404' },
    { message: 'No such label', code: 42 },
  ],
  [
    { message: 'Taken', code: '23505', hint: null, details: 'Key (name)' },
    { message: 'Taken', details: 'Key (name)' },
  ],
  [{}, { message: 'The backend reported an error' }],
  ['Offline', { message: 'Offline' }],
  [7, { message: 'Unknown error' }],
])('turns %o into one kind of error', (value, expected) => {
  const error = normalizeBackendError(value)
  expect(error).toBeInstanceOf(Error)
  expect(error).toMatchObject(expected)
  expect('status' in error || 'hint' in error).toBe(false)
})

it.each([
  [new Error('Lost'), 'Lost'],
  [{ error_description: 'Wrong code' }, 'Wrong code'],
  [{ code: 'PGRST116' }, 'Error code: PGRST116'],
  [{ message: '' }, 'An unexpected error occurred'],
  [null, 'An unexpected error occurred'],
])('tells a person about %o', (value, text) => {
  expect(errorMessageOf(value)).toBe(text)
})

it.each([
  ['It failed with status code 502', 502],
  [{ message: 'HTTP 503' }, 503],
  [{ statusCode: 404 }, 404],
  [{ code: '409' }, 409],
  [{ code: 'PGRST116' }, null],
  ['Order 12345 is gone', null],
  [undefined, null],
])('finds the status of %o', (value, status) => {
  expect(httpStatusOf(value)).toBe(status)
})

it('reads what an edge function said, and leaves its answer readable', async () => {
  const context = Response.json({ error: 'Not a member' }, { status: 403 })
  const failure = await readEdgeFunctionError({ message: 'Edge Function returned a non-2xx status code', context })
  expect(failure).toMatchObject({ status: 403, body: { error: 'Not a member' } })
  expect(await context.json()).toEqual({ error: 'Not a member' })
})

it('writes values for the log without ever failing', () => {
  const ring: Record<string, unknown> = { level: { level: { level: { level: 1 } } } }
  ring.self = ring
  expect(formatErrorForLog({ message: 'Taken', code: 23505, status: 409, hint: 'h', details: 'd' })).toBe(
    'Taken | code=23505 | status=409 | hint=h | details=d',
  )
  expect(formatErrorForLog(ring)).toContain('"self":"[Circular]"')
  expect(describeValueForLog(ring)).toBe('{"level":{"level":{"level":"[Object]"}},"self":"[Circular]"}')
  expect(describeValueForLog(10n)).toBe('10')
  expect(describeValueForLog(Object.create(null))).toBe('{}')
})
