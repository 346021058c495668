// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { listenForErrors } from '~/shared/ui/showToast'
import { failureText, showFailure } from './showFailure'

it.each([
  ['23503', 'Cannot delete stage: 4 ticket(s) are using it. Move them first', undefined],
  ['42501', 'Take over this conversation before you write in it', undefined],
  ['P0002', 'This item no longer exists', undefined],
  ['PT409', 'Somebody else has booked this time. Choose another one', undefined],
  ['PGRST301', 'This session has ended. Sign in again', undefined],
  ['23505', 'duplicate key value violates unique constraint "teams_name_key"', 'This already exists'],
  ['42501', 'permission denied for table teams', 'You don’t have the right to do this. Ask an administrator'],
  ['XX000', 'cache lookup failed for type 12', 'Try again in a moment'],
])('tells of %s “%s” what helps', (code, message, told = message) => {
  expect(failureText({ code, message })).toBe(told)
})

it('says why the storage refuses a file', () => {
  const refused = { statusCode: '415', message: 'Files of this kind can’t be stored here' }
  expect(failureText(refused)).toBe(refused.message)
  expect(failureText(Object.assign(new Error(refused.message), refused))).toBe(refused.message)
})

it('says nothing of what somebody has ended themselves', () => {
  const told = listenForErrors()
  showFailure(new DOMException('The signal was aborted', 'AbortError'), 'The design could not be downloaded')
  showFailure(new Error('No such page'), 'The file could not be shared')
  expect(told()).toEqual(['failure The file could not be shared'])
})
