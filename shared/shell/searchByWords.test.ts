import { expect, it } from 'vitest'
import { isMeant, searchByWords } from './searchByWords'

const pages = [
  { label: 'Reservations', note: 'Retail', keywords: 'book a table' },
  { label: 'Company', keywords: 'vat number org number' },
  { label: 'Reports', keywords: 'tax return vat' },
  { label: 'Employees', keywords: 'org chart staff' },
  { label: 'My Work', keywords: 'my tasks' },
  { label: 'Tasks' },
  { label: 'الحجوزات', keywords: 'مواعيد صفحة حجز' },
]

it.each([
  ['VAT', ['Company', 'Reports']],
  ['org chart', ['Employees']],
  ['tasks', ['Tasks', 'My Work']],
  ['résér', ['Reservations']],
  ['retail tab', ['Reservations']],
  ['number vat', ['Company']],
  ['ales', []],
  ['حجوزات', ['الحجوزات']],
  ['صفحة الحجز', ['الحجوزات']],
])('finds by "%s" what has words that begin so', (text, found) => {
  expect(searchByWords(pages, text).map(({ label }) => label)).toEqual(found)
})

it.each([
  ['org chart', true],
  ['Employee', false],
  ['org', true],
  ['chart staff or', false],
  ['  ', false],
])('takes "%s" for the name of a page or not', (text, expected) => {
  expect(isMeant(pages[3]!, text)).toBe(expected)
})
