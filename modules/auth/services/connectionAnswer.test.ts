import { expect, it } from 'vitest'
import { connectionAnswerIn } from './connectionAnswer'

it.each([
  ['code=7&state=8', { code: '7', state: '8' }],
  ['error=access_denied&error_description=The+user+has+denied+access', { error: 'access_denied' }],
  ['error=server_error&error_description=No+such+tenant&code=7', { error: 'No such tenant' }],
  ['state=8', undefined],
])('reads %s', (query, answer) => {
  expect(connectionAnswerIn(new URLSearchParams(query))).toEqual(answer)
})
