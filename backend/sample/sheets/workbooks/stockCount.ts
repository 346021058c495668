import { type Cell, dark, formula, sheetOf } from './sheetOf'

const lines = 12
const head = (value: string, at: number): Cell => ({ value, format: at > 0 ? { ...dark, align: 'right' } : dark })
/** In the currency of whoever begins with it. */
const money = { numberFormat: 'currency', decimalPlaces: 2 }
const total = { ...money, bold: true, borderTop: true }

const stock = sheetOf(
  'Stock',
  [
    ['Item', 'Counted', 'Cost of one', 'Worth'].map(head),
    ...Array.from({ length: lines }, (_, at): Cell[] => [
      null,
      null,
      null,
      formula(`=B${at + 2}*C${at + 2}`, 0, money),
    ]),
    [
      { value: 'Total', format: total },
      { format: total },
      { format: total },
      formula(`=SUM(D2:D${lines + 1})`, 0, total),
    ],
  ],
  { frozenRows: 1, colWidths: { 0: 220 } },
)

/** A count of the stock that still has to begin. */
export const stockCount = { activeSheetId: stock.id, sheets: [stock] }
