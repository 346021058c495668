/*
 * Builds the ready-made workbooks for a budget, for prices with margin and for the hours of a
 * week. Each starter carries its name and description as untranslated texts, and its `make` turns
 * them into cells through the `say` it is given, so the language is settled only when a workbook
 * is made. Every `make` lays out a bold head row, lines with formulas and sometimes a total, then
 * wraps the one sheet with `bookOf`. Formulas name their cells by row number, so adding or moving
 * rows means changing the ranges as well.
 */
import type { Cell, CellFormat, Sheet, SpreadsheetData } from '~/modules/sheets/model/sheet'
import { sheetFromRows } from '~/modules/sheets/model/sheetFromRows'
import { type Text, text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'

/** A template that everybody has from the beginning. */
export type Starter = { id: string; name: Text; about: Text; make: (say: (words: Text) => string) => SpreadsheetData }

/**
 * Without an alignment the spread adds nothing, and the format has no `align` key at all.
 */
const head = (value: string, align?: CellFormat['align']): Cell => ({
  value,
  format: { bold: true, bgColor: '#33483F', textColor: '#FFFFFF', ...(align && { align }) },
})
/**
 * Names no currency of its own; the workbook's currency is set when the starter is opened.
 */
const money: CellFormat = { numberFormat: 'currency' }
/**
 * The value starts as null because it follows from the formula.
 */
const sum = (formula: string, format: CellFormat = money): Cell => ({ value: null, formula, format })
const total = (value: string): Cell => ({ value, format: { bold: true, borderTop: true } })
const bookOf = (sheet: Sheet): SpreadsheetData => ({ sheets: [sheet], activeSheetId: sheet.id })

/**
 * Kept as texts and not as strings, because no language is known yet when this module loads.
 */
const words = {
  item: text('sheets:starter.item', 'Item'),
  planned: text('sheets:starter.planned', 'Planned'),
  spent: text('sheets:starter.spent', 'Spent'),
  left: text('sheets:starter.left', 'Left'),
  total: text('sheets:starter.total', 'Total'),
  rent: text('sheets:starter.rent', 'Rent'),
  material: text('sheets:starter.material', 'Material'),
  travel: text('sheets:starter.travel', 'Travel'),
  product: text('sheets:starter.product', 'Product'),
  cost: text('sheets:starter.cost', 'Cost'),
  margin: text('sheets:starter.margin', 'Margin'),
  price: text('sheets:starter.price', 'Price'),
  day: text('sheets:starter.day', 'Day'),
  from: text('sheets:starter.from', 'From'),
  to: text('sheets:starter.to', 'To'),
  pause: text('sheets:starter.pause', 'Break'),
  hours: text('sheets:starter.hours', 'Hours'),
}

/**
 * Sheet row numbers counted from 1: `rowsFrom(2, 7)` gives 2 to 8, the rows right below the head.
 */
const rowsFrom = (first: number, count: number) => Array.from({ length: count }, (_, at) => first + at)
const hour: CellFormat = { numberFormat: 'time' }
const decimal: CellFormat = { numberFormat: 'number', decimalPlaces: 2 }

export const starters: Starter[] = [
  {
    id: 'budget',
    name: text('sheets:starter.budget', 'Budget'),
    about: text('sheets:starter.budgetAbout', 'What is planned, spent and left'),
    make: (say) => {
      // Three named lines and seven blank ones make ten, which fill rows 2 to 11. The total's
      // `SUM` ends at row 11 for that reason, so a change in the count has to reach it too.
      const items = [say(words.rent), say(words.material), say(words.travel), ...Array.from({ length: 7 }, () => null)]
      // Index 0 stands in row 2, below the head, hence `at + 2`: the first line gets =B2-C2.
      const lines = items.map((item, at) => [
        item,
        { value: null, format: money },
        { value: null, format: money },
        sum(`=B${at + 2}-C${at + 2}`),
      ])
      const end = { ...money, bold: true, borderTop: true }
      const rows = [
        [head(say(words.item)), ...[words.planned, words.spent, words.left].map((one) => head(say(one), 'right'))],
        ...lines,
        [total(say(words.total)), ...['B', 'C', 'D'].map((col) => sum(`=SUM(${col}2:${col}11)`, end))],
      ]
      return bookOf(
        sheetFromRows(say(text('sheets:starter.budget', 'Budget')), rows, { frozenRows: 1, colWidths: { 0: 200 } }),
      )
    },
  },
  {
    id: 'prices',
    name: text('sheets:starter.prices', 'Prices with margin'),
    about: text('sheets:starter.pricesAbout', 'Prices that follow from cost and margin'),
    make: (say) => {
      const share: CellFormat = { numberFormat: 'percent' }
      // The margin is a share of the price, not of the cost: a cost of 40 at 0.6 gives 40 / (1 -
      // 0.6) = 100. The price stays empty while there is no cost.
      const lines = rowsFrom(2, 20).map((row) => [
        null,
        { value: null, format: money },
        { value: 0.6, format: share },
        sum(`=IF(B${row}="","",ROUND(B${row}/(1-C${row}),2))`),
      ])
      const rows = [
        [head(say(words.product)), ...[words.cost, words.margin, words.price].map((one) => head(say(one), 'right'))],
        ...lines,
      ]
      return bookOf(
        sheetFromRows(say(text('sheets:starter.prices', 'Prices with margin')), rows, {
          frozenRows: 1,
          colWidths: { 0: 220 },
        }),
      )
    },
  },
  {
    id: 'hours',
    name: text('sheets:starter.week', 'Hours of a week'),
    about: text('sheets:starter.weekAbout', 'Start, end and breaks of each day'),
    make: (say) => {
      // Formatting in UTC matches the dates made with `Date.UTC`; in a time zone behind it, each
      // name would slip back a day.
      const names = new Intl.DateTimeFormat(translations.language, { weekday: 'long', timeZone: 'UTC' })
      // A week that begins on a Monday.
      const lines = rowsFrom(2, 7).map((row) => [
        names.format(new Date(Date.UTC(2024, 0, row - 1))),
        { value: null, format: hour },
        { value: null, format: hour },
        { value: null, format: hour },
        sum(`=(C${row}-B${row}-D${row})*24`, decimal),
      ])
      const rows = [
        [
          head(say(words.day)),
          ...[words.from, words.to, words.pause, words.hours].map((one) => head(say(one), 'right')),
        ],
        ...lines,
        [total(say(words.total)), null, null, null, sum('=SUM(E2:E8)', { ...decimal, bold: true, borderTop: true })],
      ]
      return bookOf(
        sheetFromRows(say(text('sheets:starter.week', 'Hours of a week')), rows, {
          frozenRows: 1,
          colWidths: { 0: 140 },
        }),
      )
    },
  },
]
