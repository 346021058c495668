import type { Json } from '~/packages/db/database.types'
import { lineSums, type PricedLine } from '~/packages/core/documents/taxes'
import { documentTotals, type Discount } from './documentTotals'
import type { SalesPaper } from './salesPaper'

type Written = {
  title: string
  currency: string
  discount: Discount
  taxRate: number | null
  terms: string
  notes: string
}
type Given = Pick<SalesPaper, 'type' | 'number' | 'issue_date' | 'until' | 'company' | 'contact'>

/** The page of what somebody is still writing, as the customer will see it. */
export function writtenPaper(
  form: Written,
  items: (PricedLine & { [field: string]: Json })[],
  given: Given,
): SalesPaper {
  const { title, currency, discount, taxRate, terms, notes } = form
  const sums = documentTotals(items, discount, taxRate, currency)
  return {
    ...given,
    title,
    currency,
    items: items.map(({ price_with_tax, ...line }) => {
      const { amount, gross } = lineSums({ ...line, price_with_tax }, taxRate, currency)
      return { ...line, ...(gross !== undefined && { price_with_tax }), amount }
    }),
    subtotal: sums.subtotal,
    discount: sums.discount,
    discount_rate: discount.type === 'percent' ? discount.value : null,
    tax_amount: sums.tax,
    tax_rate: taxRate,
    total: sums.total,
    terms,
    notes,
  }
}
