import { expect, it } from 'vitest'
import { holderOf, signToken } from './tokens'

it('knows the holder of a token again, until it runs out and only with the key that signed it', () => {
  const end = Date.now() / 1000 + 60
  const token = signToken({ exp: end, sub: 'maya' }, 'ours')
  for (let time = 0; time < 2; time++) expect(holderOf(token, 'ours')?.claims.sub).toBe('maya')
  expect(holderOf(token, 'theirs')).toBeUndefined()
  expect(holderOf(`${token.slice(0, -2)}AA`, 'ours')).toBeUndefined()
  expect(holderOf(token, 'ours', new Date(end * 1000))).toBeUndefined()
})
