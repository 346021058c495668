import { expect, it } from 'vitest'
import { plainDigits } from './plainDigits'
import { plainLetters } from './plainLetters'

it.each([
  ['Łódź İzmir Işık', 'lodz izmir isik'],
  ['Ærø Weiß Đà Nẵng', 'aero weiss da nang'],
  ['山田 Ｈａｌｄｅｎ', '山田 halden'],
  ['أحمد آل خليفة، هُدى', 'احمد ال خليفه، هدي'],
  ['김하나', '김하나'],
])('takes from "%s" what is not on every keyboard', (written, plain) => {
  expect(plainLetters(written)).toBe(plain)
})

it.each([
  ['٠٥٠ ١٢٣ ٤٥٦٧', '050 123 4567'],
  ['０３－１２３４', '03-1234'],
  ['१२:३० ৯ ๗', '12:30 9 7'],
  ['Cone 6²', 'Cone 6²'],
])('reads the digits of "%s"', (typed, plain) => {
  expect(plainDigits(typed)).toBe(plain)
})
