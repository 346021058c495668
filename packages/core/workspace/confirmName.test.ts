import { expect, test } from 'vitest'
import { confirmNameMatches } from './confirmName'

test.each([
  ["Maya's  kiln ", 'Maya’s kiln', true],
  ['The "Shed"', 'The “Shed”', true],
  ['maya’s kiln', 'Maya’s kiln', false],
  [' ', ' ', false],
])('typing %s confirms %s: %s', (typed, name, isRight) => expect(confirmNameMatches(typed, name)).toBe(isRight))
