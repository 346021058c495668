/*
 * Checks which source wins in mapBusinessType: the code, then the description, then GENERAL.
 */
import { expect, it } from 'vitest'
import { mapBusinessType } from './businessType'

// The code 621 is too short for its sector to count, so "academy" decides.
it.each([
  ['541611', '', 'CONSULTANCY'],
  ['TECH-9', 'A clinic', 'TECH_PRODUCT'],
  ['6211', '', 'HEALTHCARE'],
  ['621', 'Our Academy', 'EDUCATION'],
  ['', 'An online store of a factory', 'ECOMMERCE'],
  ['', 'Stoneware', 'GENERAL'],
])('knows what kind of business %s "%s" is', (code, description, type) => {
  expect(mapBusinessType(code, description)).toBe(type)
})
