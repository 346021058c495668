import { expect, it } from 'vitest'
import { ordinal } from './ordinal'

it('writes days of a month as people do', () => {
  const days = [1, 2, 3, 4, 11, 12, 13, 21, 22, 23, 31]
  expect(days.map((day) => ordinal(day, 'en')).join(' ')).toBe('1st 2nd 3rd 4th 11th 12th 13th 21st 22nd 23rd 31st')
  expect(ordinal(3, 'no')).toBe('3.')
})
