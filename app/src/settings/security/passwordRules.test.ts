/*
 * Checks meetsPasswordRules with passwords that sit just on either side of a rule, including ones
 * in other scripts.
 */
import { expect, test } from 'vitest'
import { meetsPasswordRules } from './passwordRules'

test.each([
  ['Kiln2026', false],
  ['Kiln2026!', true],
  ['Kiln 202', true],
  ['Kilnå202', true],
  ['Печь 2026', true],
  ['陶器の窯 2026', true],
  ['Kiln 20', false],
  ['kiln 2026', false],
])('"%s" is a good password: %s', (password, isGood) => expect(meetsPasswordRules(password)).toBe(isGood))
