/*
 * Builds the budget of a fair booth as a workbook of two sheets, with the costs in one and plain
 * notes in the other. Each calculated cell gets its formula together with the same result worked
 * out here, so a change to one has to be made in the other.
 */
import { type Cell, dark, euros, formula, sheetOf } from './sheetOf'

const costs: [what: string, planned: number, paid: number][] = [
  ['Stand, 12 m²', 3400, 3400],
  ['Shelves and table', 860, 912.5],
  ['Transport', 540, 498],
  ['Hotel, three nights', 720, 720],
  ['Printed price lists', 180, 164.9],
  ['Coffee for visitors', 90, 0],
]
/**
 * Called through `map`, whose index leaves the first heading on the left and puts those over
 * amounts on the right.
 */
const head = (value: string, at: number): Cell => ({ value, format: at > 0 ? { ...dark, align: 'right' } : dark })
const sum = (place: 1 | 2) => costs.reduce((total, cost) => total + cost[place], 0)
const total = { ...euros, bold: true, borderTop: true }
/**
 * The sheet row of the last cost: six costs below one heading end in row 7, so the totals add up
 * rows 2 to 7 and stand in row 8.
 */
const last = costs.length + 1

/**
 * Rows count from 1 and the first is the heading, so cost 0 lies in row 2. Transport, in row 4,
 * has 540 - 498 = 42 left.
 */
const budget = sheetOf(
  'Budget',
  [
    ['Cost', 'Planned', 'Paid', 'Left'].map(head),
    ...costs.map(([what, planned, paid], at): Cell[] => [
      what,
      { value: planned, format: euros },
      { value: paid, format: euros },
      formula(`=B${at + 2}-C${at + 2}`, planned - paid, euros),
    ]),
    [
      { value: 'Total', format: { bold: true, borderTop: true } },
      formula(`=SUM(B2:B${last})`, sum(1), total),
      formula(`=SUM(C2:C${last})`, sum(2), total),
      formula(`=B${last + 1}-C${last + 1}`, sum(1) - sum(2), total),
    ],
  ],
  // What was agreed with the bookkeeper stays as it is.
  { frozenRows: 1, colWidths: { 0: 180 }, isProtected: true },
)
const notes = sheetOf('Notes', [['Bring the cobalt samples'], ['Ask for a place near the entrance next year']], {
  colWidths: { 0: 320 },
})

export const boothBudget = { activeSheetId: budget.id, currency: 'EUR', sheets: [budget, notes] }
