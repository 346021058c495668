import { writePercent } from '~/packages/core/languages/writePercent'
import { type SalesTax, salesTaxOf, type TaxedSum } from './salesTax'
import type { DateRange, Sheet, SheetRow, Words } from './sheet'

type Sums = Record<'sales' | 'purchases' | 'settled', TaxedSum[]>

/** The tax between two days, each currency by itself, that of the books first. */
export function salesTaxes(sums: Sums, { startDate: from, endDate: to }: DateRange, ownCurrency: string): SalesTax[] {
  const isOther = (currency: string) => Number(currency !== ownCurrency)
  const currencies = [...new Set(Object.values(sums).flatMap((all) => all.map(({ currency }) => currency)))]
  return currencies
    .toSorted((one, other) => isOther(one) - isOther(other) || one.localeCompare(other))
    .map((currency) => salesTaxOf(currency, { from, to }, sums))
}

export function salesTaxTable({ t, tag }: Words, tax: SalesTax): Sheet {
  const row = (id: string, name: string, line: SalesTax['byRate'][number]): SheetRow => ({
    id,
    name,
    cells: [line.taxableSales, line.taxCollected, line.taxablePurchases, line.taxPaid],
  })
  return {
    currency: tax.currency,
    columns: [
      { label: t('finance:rate', 'Rate') },
      { label: t('finance:salesTax.sales', 'Sales without tax') },
      { label: t('finance:salesTax.tax', 'Tax') },
      { label: t('finance:salesTax.bought', 'Purchases without tax') },
      { label: t('finance:salesTax.taxPaid', 'Tax paid') },
    ],
    rows: [
      ...tax.byRate.map((line) => row(String(line.rate), writePercent(line.rate, tag), line)),
      ...(tax.other ? [row('other', t('finance:salesTax.other', 'Other'), tax.other)] : []),
      {
        id: 'total',
        kind: 'sum',
        name: t('finance:total', 'Total'),
        cells: [tax.totalSales, tax.taxCollected, tax.totalPurchases, tax.taxPaid],
      },
      ...(tax.settled === 0
        ? []
        : [{ id: 'settled', name: t('finance:salesTax.settled', 'Settled'), cells: [null, tax.settled, null, null] }]),
    ],
  }
}
