import { expect, it } from 'vitest'
import { standsAtRight } from './envelopeFields'

it.each([
  ['الاسم:', '', 'Sara One', true],
  ['', 'تاريخ الميلاد', '14/05/1990', true],
  ['', '', 'خالد يوسف', true],
  ['Name:', '', 'خالد يوسف', false],
  ['', '', '14/05/1990', false],
])('places an answer beside the words to which its field belongs: %s%s %s', (anchorText, label, answer, isRight) => {
  expect(standsAtRight({ anchorText, label }, answer)).toBe(isRight)
})
