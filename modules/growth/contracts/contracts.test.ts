/*
 * Pins down how contract notes are written and read back, which contract counts as a renewal, and
 * how two values compare. The notes go through notesAppendix, withReadNotes and parseContractNotes
 * in a circle, so a change to the written format has to suit the reader as well.
 */
import { expect, it } from 'vitest'
import { translations } from '~/packages/core/translations'
import { findRenewalContract, notesAppendix, parseContractNotes, valueChange, withReadNotes } from './contracts'

const products = [
  { name: 'Breakfast plates', lifecycle: 'recurring' as const, detail: '240 a year' },
  { name: 'Lobby tiles', lifecycle: 'one_time' as const },
]
const terms = [{ label: 'Notice', value: '90 days: in writing' }]
const read = {
  summary: 'Plates for 60 rooms.',
  products: ['Breakfast plates (recurring) — 240 a year', 'Lobby tiles (one-off)'],
  terms,
}

it('reads back what it has written, in whichever language that was', () => {
  const english = notesAppendix(translations.t, products, terms)
  // Just the headings change here. The reader then has to recognise a section by its place and by
  // the "(recurring)" or "(one-off)" in the line below.
  const other = english
    ?.replace('Products & services', 'Produkter og tjenester')
    .replace('Additional details', 'Flere opplysninger')
  for (const appendix of [english, other])
    expect(parseContractNotes(withReadNotes('', read.summary, appendix))).toEqual(read)
  // Notes that hold both parts already come back unchanged.
  expect(withReadNotes(`${read.summary}\n\n${english}`, read.summary, english)).toBe(`${read.summary}\n\n${english}`)
  expect(notesAppendix(translations.t, [], [])).toBeUndefined()
})

it('takes lines as they stand', () => {
  // In turn: a mark in the summary stays, a heading needs no colon, an unmarked product line is
  // dropped, a lone mark is skipped, and a colon in first place separates no label.
  const notes = '• Kept with its mark\nPRODUCTS AND SERVICES\nno mark\n•\n- Bowls\nAdditional details:\n• : odd\nplain'
  expect(parseContractNotes(notes)).toEqual({
    summary: '• Kept with its mark',
    products: ['Bowls'],
    terms: [
      { label: '', value: ': odd' },
      { label: '', value: 'plain' },
    ],
  })
})

it('finds the contract that renews another one', () => {
  const contract = (id: string, contract_start: string | null, contract_end: string | null) => ({
    id,
    contract_start,
    contract_end,
  })
  const first = contract('first', '2025-01-01', '2025-12-31')
  // Ten days before the end of the first one, while the next begins ten days after it: a tie at
  // 10.
  const early = contract('early', '2025-12-21', null)
  const late = contract('late', '2026-01-10', null)
  const all = [first, contract('far', '2026-05-01', null), early, late, contract('before', '2024-12-31', null)]
  // On a tie the one met first wins, hence the other answer for the reversed list.
  expect(findRenewalContract(first, all)).toBe('early')
  expect(findRenewalContract(first, all.toReversed())).toBe('late')
  expect(findRenewalContract(late, all)).toBeNull()
  // With this end the nearest later start is 174 days away, outside the 90.
  expect(findRenewalContract({ ...first, contract_end: '2025-06-30' }, all)).toBeNull()
})

// 1200 of 9600 is 12.5 percent. From 0 there is an amount but no percentage, and NOK against EUR
// gives nothing.
it.each([
  [10_800, 9_600, 'EUR', { amount: 1200, pct: 12.5 }],
  [500, 0, 'EUR', { amount: 500 }],
  [500, 400, 'NOK', undefined],
])('compares %d with %d', (value, before, currency, change) => {
  const previous = { annual_value: before, currency: 'EUR' }
  expect(valueChange({ annual_value: value, currency }, previous)).toEqual(change)
})
