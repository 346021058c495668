import { expect, it } from 'vitest'
import { billTable } from './billTable'

it('writes bills as a table with suppliers and amounts', () => {
  const english = ((_key: string, words: string) => words) as unknown as Parameters<typeof billTable>[1]
  const bill = {
    id: 'b',
    bill_number: null,
    reference: null,
    status: 'approved',
    issue_date: '2026-01-05',
    due_date: null,
    total: 1250,
    amount_due: 0.5,
    currency: 'EUR',
    company: null,
    supplier: { id: 's', name: 'Leire & "Co"' },
  }
  expect(billTable([bill], english)).toEqual([
    ['Bill #', 'Supplier', 'Issue Date', 'Due Date', 'Amount', 'Due', 'Status'],
    ['', 'Leire & "Co"', '2026-01-05', '', '1250.00', '0.50', 'approved'],
  ])
  const [head, ...lines] = billTable([bill, { ...bill, currency: 'USD' }], english)
  expect([head, ...lines].map((line) => line?.at(-1))).toEqual(['Currency', 'EUR', 'USD'])
})
