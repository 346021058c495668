/*
 * Checks which signs of an address linkTarget encodes and which it leaves.
 */
import { expect, it } from 'vitest'
import { linkTarget } from './linkTarget'

it('writes any address, also one with a lone percent sign or a bracket', () => {
  expect(linkTarget('https://kiln.example/sale?off=50%').asString()).toBe('https://kiln.example/sale?off=50%')
  // The bracket has code 0x29, hence "%29".
  expect(linkTarget('https://kiln.example/a%20b/blå)').asString()).toBe('https://kiln.example/a%20b/bl%C3%A5%29')
})
