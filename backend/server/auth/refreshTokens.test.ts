import { expect, it } from 'vitest'
import { readRefreshToken, useToken, writeRefreshToken } from './refreshTokens'

it('lets a used token answer for ten seconds only', () => {
  const fresh = { token_number: 0, replaced: {} }
  const first = useToken(0, fresh, 1_000)!
  const second = useToken(1, first, 5_000)!
  expect(second.token_number).toBe(2)
  expect(useToken(0, second, 10_999)?.token_number).toBe(2)
  expect(useToken(0, second, 11_000)).toBeUndefined()
  expect(useToken(1, second, 14_999)?.token_number).toBe(2)
})

it('reads only tokens with its own seal', () => {
  const session = { sessionId: crypto.randomUUID(), number: 3 }
  const token = writeRefreshToken(session, 'key')
  expect(readRefreshToken(token, 'key')).toEqual(session)
  expect(readRefreshToken(token.replace('_3_', '_4_'), 'key')).toBeUndefined()
  expect(readRefreshToken(token, 'other key')).toBeUndefined()
})
