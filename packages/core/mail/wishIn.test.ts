import { expect, it } from 'vitest'
import { wishIn } from './wishIn'

it.each([
  ['Could you send the price list by Friday? Thanks', { deadline: 'by Friday', isPressing: true, asks: true }],
  ['We need it before the 14th March.', { deadline: 'before the 14th March', isPressing: true, asks: false }],
  ['Kan du svare innen torsdag?', { deadline: 'innen torsdag', isPressing: true, asks: true }],
  ['Please call me as soon as possible', { isPressing: true, asks: false }],
  // Neither an address with a question mark nor a name that begins like a day.
  ['See https://kiln.example/?page=2, made by Fridays Ltd', { isPressing: false, asks: false }],
])('reads in "%s" what it wants', (text, wish) => {
  expect(wishIn(text)).toEqual({ deadline: undefined, ...wish })
})
