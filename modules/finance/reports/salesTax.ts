export type TaxRecord = { date: string; net?: number | null; taxAmount?: number | null; rate?: number | null }
export type SalesTaxInput = { from: string; to: string; sales: TaxRecord[]; purchases: TaxRecord[] }

const round = (amount: number) => Math.round(Number((amount * 100).toPrecision(15))) / 100

/** What was collected from customers and paid to suppliers between two days, and at which rates. */
export function summariseSalesTax({ from, to, sales, purchases }: SalesTaxInput) {
  const counts = ({ date }: TaxRecord) => !Number.isNaN(Date.parse(date)) && date >= from && date <= to
  const records = [
    ...sales.filter(counts).map((record) => ({ ...record, isSale: true })),
    ...purchases.filter(counts).map((record) => ({ ...record, isSale: false })),
  ]
  const sumOf = (wanted: typeof records, isSale: boolean, amount: 'net' | 'taxAmount') =>
    round(wanted.reduce((sum, record) => sum + (record.isSale === isSale ? Number(record[amount] ?? 0) : 0), 0))
  const rates = [...new Set(records.map(({ rate }) => Number(rate ?? 0)))].toSorted((a, b) => b - a)
  const [taxCollected, taxPaid] = [sumOf(records, true, 'taxAmount'), sumOf(records, false, 'taxAmount')]
  return {
    from,
    to,
    taxCollected,
    taxPaid,
    netPayable: round(taxCollected - taxPaid),
    totalSales: sumOf(records, true, 'net'),
    totalPurchases: sumOf(records, false, 'net'),
    byRate: rates.map((rate) => {
      const same = records.filter((record) => Number(record.rate ?? 0) === rate)
      return {
        rate,
        taxableSales: sumOf(same, true, 'net'),
        taxCollected: sumOf(same, true, 'taxAmount'),
        taxablePurchases: sumOf(same, false, 'net'),
        taxPaid: sumOf(same, false, 'taxAmount'),
      }
    }),
  }
}

/** The quarter in which a day lies, `back` quarters earlier. */
export function quarterOf(day: string, back = 0) {
  const [year = 0, month = 1] = day.split('-').map(Number)
  const count = year * 4 + Math.floor((month - 1) / 3) - back
  const [inYear, quarter] = [Math.floor(count / 4), count % 4]
  const pad = (number: number) => String(number).padStart(2, '0')
  return {
    id: `${inYear}-Q${quarter + 1}`,
    from: `${inYear}-${pad(quarter * 3 + 1)}-01`,
    to: `${inYear}-${pad(quarter * 3 + 3)}-${[31, 30, 30, 31][quarter]}`,
  }
}
