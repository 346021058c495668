import { expect, it } from 'vitest'
import { isMailAddress } from './mailable'

it.each([
  ["patrick.o'brien@kiln.example", true],
  ['info@töpferei.example', true],
  ['info@xn--tpferei-n2a.example', true],
  ['no address', false],
  ['info@kiln', false],
  ['info@127.0.0.1', false],
  ['info@kiln.example>', false],
  ['a,b@kiln.example', false],
  ['a@b@kiln.example', false],
])('tells of %s whether mail goes there', (address, isGood) => {
  expect(isMailAddress(address)).toBe(isGood)
})
