/*
 * Checks the order that bestFirst gives for a partial name and for an exact one.
 */
import { expect, it } from 'vitest'
import { bestFirst } from './bestFirst'

const found = [
  { kind: 'company', name: 'Nordhem Living' },
  { kind: 'company', name: 'Galleri Nordlys' },
  { kind: 'deal', name: 'Retail launch' },
  { kind: 'invoice', name: 'INV-7' },
  { kind: 'invoice', name: 'INV-6' },
  { kind: 'page', name: 'Nord' },
]

// "nordhem" equals no full name, so the first of each kind keep their order; "nord " is trimmed
// and equals "Nord".
it.each([
  ['nordhem', ['Nordhem Living', 'Retail launch', 'INV-7', 'Nord', 'Galleri Nordlys', 'INV-6']],
  ['nord ', ['Nord', 'Nordhem Living', 'Retail launch', 'INV-7', 'Galleri Nordlys', 'INV-6']],
])('puts every kind within a few keys for "%s"', (text, names) => {
  expect(bestFirst(found, text).map(({ name }) => name)).toEqual(names)
})
