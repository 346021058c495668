import { expect, it } from 'vitest'
import { ownPath } from './ownPath'

it.each([
  ['/settings/team?tab=invitations', '/settings/team?tab=invitations'],
  ['//other.example/home', undefined],
  ['/\\other.example', undefined],
  ['https://other.example/home', undefined],
  ['javascript:alert(1)', undefined],
  [null, undefined],
])('reads %s as the path %s', (address, path) => {
  expect(ownPath(address)).toBe(path)
})
