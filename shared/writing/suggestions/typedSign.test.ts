import { expect, it } from 'vitest'
import { findTypedSign } from './typedSign'

it.each([
  ['Ask (@An', { sign: '@', query: 'An' }],
  ['“@An', { sign: '@', query: 'An' }],
  ['(:smi', { sign: ':', query: 'smi' }],
  ['Ask @An ', undefined],
  ['an@halden', undefined],
])('finds in “%s” what is being looked up', (written, found) => {
  expect(findTypedSign(written, ['@', ':', '/'])).toEqual(found)
})
