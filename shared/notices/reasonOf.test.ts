import { expect, it } from 'vitest'
import { reasonOf } from './reasonOf'

it.each([
  [new TypeError('Failed to fetch'), 'Try again in a moment'],
  [{ message: 'TypeError: Load failed', code: '' }, 'Try again in a moment'],
  [{ message: 'This table is taken at that time', code: '23P01' }, 'This table is taken at that time'],
  [new Error('The file is empty'), 'The file is empty'],
])('says why %o happened', (error, words) => {
  expect(reasonOf(error, 'It could not be saved')).toBe(words)
})
