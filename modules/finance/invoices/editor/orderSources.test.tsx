import { expect, it } from 'vitest'
import { formAgain, newForm, withCurrency } from './documentForm'
import { withExtraction } from './orderSources'

const defaults = { default_tax_rate: 25 }
const form = newForm({ kind: 'quote', defaults, currency: 'NOK', entityId: null, today: '2026-05-14' })
const order = {
  fields: { currency: 'EUR', issue_date: '2026-05-01', discount_type: 'amount' as const, discount_amount: 100 },
  lineItems: [{ description: 'Plate', quantity: 60, unit_price: 20 }],
  confidence: 'medium' as const,
}

it('takes the prices of an order with their currency, or neither', () => {
  const open = withExtraction(form, order, { hasFixedCurrency: false, isOffered: false })
  expect(open).toMatchObject({ currency: 'EUR', issued: '2026-05-01', discount: { value: 100 } })
  expect(open.lines).toMatchObject([{ quantity: 60, unit_price: 20 }])
  expect(withCurrency(open, 'NOK').lines).toMatchObject([{ quantity: 60, unit_price: null }])

  const offered = withExtraction(form, order, { hasFixedCurrency: true, isOffered: true })
  expect(offered).toMatchObject({ currency: 'NOK', issued: '2026-05-14', discount: { value: null } })
  expect(offered.lines).toMatchObject([{ quantity: 60, unit_price: null }])
})

it('leaves the customer of a copied invoice as long to pay as before', () => {
  const begin = (today: string) => newForm({ kind: 'invoice', defaults, currency: 'NOK', entityId: null, today })
  const fresh = begin('2026-09-10')
  const againAfter = (until: string) => formAgain('invoice', { ...begin('2026-05-14'), until }, fresh)
  expect(againAfter('2026-05-28')).toMatchObject({ issued: '2026-09-10', term: '14', until: '2026-09-24' })
  expect(againAfter('2026-06-28')).toMatchObject({ term: 'date', until: '2026-10-25' })
  expect(againAfter('2026-06-30')).toMatchObject({ term: 'next_month', until: '2026-10-31' })
})

it('lets the day on which an invoice is due follow the day and the terms that were read', () => {
  const invoice = newForm({ kind: 'invoice', defaults, currency: 'NOK', entityId: null, today: '2026-05-14' })
  const dueAfter = (payment_terms?: string) =>
    withExtraction(
      invoice,
      { ...order, fields: { ...order.fields, payment_terms } },
      { hasFixedCurrency: false, isOffered: false },
    )
  expect(dueAfter()).toMatchObject({ term: '30', until: '2026-05-31' })
  expect(dueAfter('14 days net')).toMatchObject({ term: '14', until: '2026-05-15' })
})
