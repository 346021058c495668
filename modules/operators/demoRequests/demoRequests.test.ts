import { expect, it } from 'vitest'
import { isLongMessage, leadLook } from './demoRequests'

it.each([
  ['Completed', 'green'],
  ['spam', 'red'],
  ['In Progress', 'amber'],
  ['new', 'blue'],
  ['called twice', 'blue'],
])('shows %s in %s', (status, tone) => {
  expect(leadLook(status).tone).toBe(tone)
})

it('folds only what is longer than 80 characters', () => {
  expect([80, 81].map((length) => isLongMessage('a'.repeat(length)))).toEqual([false, true])
})
