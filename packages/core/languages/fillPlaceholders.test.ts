import { expect, it } from 'vitest'
import { fillPlaceholders } from './fillPlaceholders'
import { keepLatin } from './keepLatin'

it.each([
  ['From {{name}}.', 'Halden Inc.', 'From Halden Inc.'],
  ['From {{name}}. Thanks', 'Halden', 'From Halden. Thanks'],
  ['بمبلغ {{name}}.', '\u200f25.000 د.ب.\u200f', 'بمبلغ \u200f25.000 د.ب.\u200f'],
  ['From {{name}}...', 'Halden Inc.', 'From Halden Inc....'],
  ['وصلت إلى {{name}}', '+973 17123456', 'وصلت إلى \u200e+973 17123456'],
  ['رقم التسجيل {{name}}', '918 273 645', 'رقم التسجيل \u200e918 273 645'],
])('ends a sentence once: %s', (text, name, written) => {
  expect(fillPlaceholders(text, { name })).toBe(written)
})

it.each([
  ['Leave of {{name}}, 6 Jan', 'مريم', 'Leave of مريم\u200e, 6 Jan'],
  ['{{name}}, 6', 'مريم', 'مريم, 6'],
  ['חופשה של {{name}}, 6', 'מרים', 'חופשה של מרים, 6'],
])('keeps numbers behind a name that is read from the right: %s', (text, name, written) => {
  expect(fillPlaceholders(text, { name })).toBe(written)
})

it.each([
  ['Tidewell, Inc.', 'Tidewell, Inc.\u200e'],
  ['1 Harbor Row، المنامة', '\u200e1 Harbor Row، المنامة'],
  ['مشاركة «جلسة مع James Carter»', 'مشاركة «جلسة مع James Carter»'],
  ['«James Carter» محذوف', '«James Carter» محذوف'],
  ['למחוק את "Tidewell"?', 'למחוק את "Tidewell"?'],
  ['عيادة (Lulwa W.L.L.)', 'عيادة (Lulwa W.L.L.\u200e)'],
  ['عيادة (Lulwa W.L.L.) في المنامة', 'عيادة (Lulwa W.L.L.\u200e) في المنامة'],
])('leaves the signs of a sentence around a Latin name where they are: %s', (words, kept) => {
  expect(keepLatin(words)).toBe(kept)
})
