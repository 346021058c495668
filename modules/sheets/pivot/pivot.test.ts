/*
 * Checks the pivot code on small tables: grouping, sorting, whole days, naming of figures,
 * aggregation, filters and the reading of records. The grouping and sorting tests go through
 * `shown`, which lays their options over one base config and flattens the result to plain arrays.
 * Only the last test opens a workbook and calculates it; the others hand over plain records or
 * values.
 */
import { expect, it } from 'vitest'
import { createCalculation } from '~/modules/sheets/calculation/calculate'
import { emptySheet } from '~/modules/sheets/model/sheet'
import { openStored } from '~/modules/sheets/model/storedWorkbook'
import { createWorkbook } from '~/modules/sheets/model/workbook'
import { aggregateValues, matchesPivotFilter } from './aggregateValues'
import { buildPivotTable } from './buildPivotTable'
import { changeFigures } from './figureNames'
import type { Aggregation, PivotConfig, PivotFilter } from './pivotConfig'
import { recordsIn } from './pivotSource'

/**
 * East holds Cup twice, 2 and 1, so a group has to add up to 3 rather than take over a single row.
 */
const sales = [
  { Region: 'West', Product: 'Cup', Sales: 5 },
  { Region: 'East', Product: 'Plate', Sales: 10 },
  { Region: 'East', Product: 'Cup', Sales: 2 },
  { Region: 'East', Product: 'Cup', Sales: 1 },
]
const config: PivotConfig = { rowFields: [], columnFields: [], valueFields: [{ field: 'Sales', aggregation: 'sum' }] }
/**
 * The headers of the columns come first, then each row with its own headers ahead of its values,
 * and the grand total last if there is one.
 */
const shown = (more: Partial<PivotConfig>, records: Parameters<typeof buildPivotTable>[0] = sales) => {
  const { columnHeaders, rows, grandTotal } = buildPivotTable(records, { ...config, ...more })
  return [
    columnHeaders,
    ...[...rows, ...(grandTotal ? [grandTotal] : [])].map(({ headers, values }) => [...headers, ...values]),
  ]
}

it('groups by rows and columns, with subtotals and a grand total', () => {
  // East is 10 + 2 + 1 = 13 and the whole is 13 + 5 = 18. A subtotal leaves the deeper level as
  // '', while the grand total has a single header although there are two row fields.
  expect(shown({ rowFields: ['Region', 'Product'], showSubtotals: true, showColumnTotals: true })).toEqual([
    ['Sales'],
    ['East', '', 13],
    ['', 'Cup', 3],
    ['', 'Plate', 10],
    ['West', '', 5],
    ['', 'Cup', 5],
    ['Grand Total', 18],
  ])
  // No plate was sold in the West, so that place is null and not 0.
  expect(shown({ rowFields: ['Product'], columnFields: ['Region'] })).toEqual([
    ['East - Sales', 'West - Sales'],
    ['Cup', 3, 5],
    ['Plate', 10, null],
  ])
})

it('sorts by a column, subtotals among the others, and names a single column by its value alone', () => {
  // The filter leaves East as the only column, so its header is "Sales" and not "East - Sales",
  // and the sort has to find it under that name. Descending order puts Plate with 10 before Cup
  // with 3, the reverse of their order by name.
  const sort = { field: 'Sales', direction: 'desc' } as const
  const filters: PivotFilter[] = [{ field: 'Region', operator: 'eq', value: 'East' }]
  const options = { rowFields: ['Region', 'Product'], columnFields: ['Region'], showSubtotals: true, sort, filters }
  expect(shown(options)).toEqual([['Sales'], ['East', '', 13], ['', 'Plate', 10], ['', 'Cup', 3]])
})

it('never takes two columns for one', () => {
  // Both records give the joined text "a / b / c", once from "a / b" and "c", once from "a" and "b
  // / c". Columns told apart by that text alone would merge the 1 and the 2.
  const records = [
    { A: 'a / b', B: 'c', Sales: 1 },
    { A: 'a', B: 'b / c', Sales: 2 },
  ]
  expect(shown({ rowFields: ['A'], columnFields: ['A', 'B'] }, records)).toEqual([
    ['a / b / c - Sales', 'a / b / c - Sales'],
    ['a', null, 2],
    ['a / b', 1, null],
  ])
})

it('takes whole days for filters and groups, and the very moment for figures', () => {
  // The fraction is the time of day: 46236.25 is six in the morning of 2026-08-02. The last two
  // moments share a day, so four records make three groups.
  const fired = [
    { Kiln: 'Old', Day: 46236.25 },
    { Kiln: 'Old', Day: 46237.75 },
    { Kiln: 'New', Day: 46238.5 },
    { Kiln: 'New', Day: 46238.75 },
  ]
  const valueFields: PivotConfig['valueFields'] = [{ field: 'Day', aggregation: 'max' }]
  // Takes the path instead of the headers, so that the keys of the groups are what is compared.
  // The last argument tells the table which fields hold days.
  const rowsOf = (more: Partial<PivotConfig>) =>
    buildPivotTable(
      fired,
      { ...config, valueFields, rowFields: ['Day'], ...more },
      (field) => field === 'Day',
    ).rows.map(({ path, values }) => [...path, ...values])
  const after = (value: string | number): Partial<PivotConfig> => ({
    filters: [{ field: 'Day', operator: 'gt', value }],
  })
  expect(rowsOf({})).toEqual([
    ['2026-08-02', 46236.25],
    ['2026-08-03', 46237.75],
    ['2026-08-04', 46238.75],
  ])
  // 46237.75 is the larger number but lies on the same day as 46237, so it is not after it and
  // only 2026-08-04 is left.
  expect(rowsOf(after(46237))).toEqual([['2026-08-04', 46238.75]])
  // As tables have kept it that were made before.
  expect(rowsOf(after('2026-08-03'))).toEqual(rowsOf(after(46237)))
  // A list holds the keys of days, and 46237.75 has to match the key of its day.
  expect(rowsOf({ filters: [{ field: 'Day', operator: 'in', value: ['2026-08-03'] }] })).toHaveLength(1)
})

it('tells two figures of one field apart, and stays sorted by the one that gets another name', () => {
  const named = (field: string, aggregation: Aggregation) => `${field}, ${aggregation}`
  // The sort names a column, not just a figure: "East - " has to stay in front while "Sales"
  // behind it becomes "Sales, sum".
  const first: PivotConfig = { ...config, sort: { field: 'East - Sales', direction: 'asc' } }
  const two = { ...first, ...changeFigures(first, (all) => [...all, { field: 'Sales', aggregation: 'max' }], named) }
  expect(two.valueFields.map(({ label }) => label)).toEqual(['Sales, sum', 'Sales, max'])
  expect(two.sort?.field).toBe('East - Sales, sum')
  // With one figure left, "Sales, sum" is recognised as a made name and dropped, so the figure and
  // the sort are back where they began.
  const one = changeFigures(two, (all) => all.slice(0, 1), named)
  expect(one).toEqual({ valueFields: config.valueFields, sort: first.sort })
})

// Empty text and null are not counted, and a sum without any number is null, while the text "2"
// adds up as a number. An even count takes the middle of two, (2 + 3) / 2 = 2.5. The squared
// distances from the mean 5 add up to 32, and the root of 32 / 8 is 2, so the deviation divides by
// the count itself, not by one less.
it.each([
  ['count', ['a', '', null, 'b'], 2],
  ['countDistinct', ['A', 'A', 'B'], 2],
  ['sum', ['A'], null],
  ['sum', [1, '2', 'x'], 3],
  ['median', [1, 3, 2, 10], 2.5],
  ['stdDev', [2, 4, 4, 4, 5, 5, 7, 9], 2],
  ['min', [3, -1], -1],
] satisfies [Aggregation, (string | number | null)[], number | null][])(
  'works out the %s of %j',
  (aggregation, values, result) => {
    expect(
      aggregateValues(
        values.map((v) => ({ v })),
        'v',
        aggregation,
      ),
    ).toBe(result)
  },
)

// A number equals its text, and capitals make no difference to "contains". Empty text passes as
// greater than -1, but a missing value does not.
it.each([
  ['eq', 5, '5', true],
  ['eq', null, null, true],
  ['gt', '', -1, true],
  ['gt', undefined, -1, false],
  ['in', 'a', ['a', 'b'], true],
  ['contains', undefined, 'nu', false],
  ['contains', 'Anuk', 'NU', true],
] as const)('filters by %s %j with %j', (operator, value, wanted, passes) => {
  expect(matchesPivotFilter({ v: value }, { field: 'v', operator, value: wanted })).toBe(passes)
})

it('leaves out the row that adds up a table, and keeps rows that add up their own cells', () => {
  // The last row sums the rows above it, partly with fixed row numbers, and its last cell adds B4
  // and C4 across. "Both" in the other rows is a sum too, but of its own row, so those rows have
  // to stay: 2304 + 6 = 2310.
  const rows = [
    ['Network', 'Clicks', 'Calls', 'Both'],
    ['One', 2304, 6, '=SUM(B2:C2)'],
    ['Two', 3120, 4, '=SUM(B3:C3)'],
    ['Total', '=SUM(B2:B3)', '=SUM(C$2:C$3)', '=B4+C4'],
  ]
  // Builds keys such as B2 from the places in the list. A formula starts with a null value, so its
  // result can only come from the calculation.
  const cells = rows.flatMap((row, at) =>
    row.map((value, col) => [
      `${'ABCD'[col]}${at + 1}`,
      String(value).startsWith('=') ? { value: null, formula: String(value) } : { value },
    ]),
  )
  const workbook = createWorkbook()
  openStored(workbook, {
    sheets: [{ ...emptySheet('Ads', 'ads'), cells: Object.fromEntries(cells) }],
    activeSheetId: '',
  })
  const calculation = createCalculation(workbook)
  calculation.begin()
  // The range runs to row index 9 although the last filled row is 3; the empty rows must not give
  // records.
  const area = { startRow: 0, endRow: 9, startCol: 0, endCol: 3 }
  expect(recordsIn(workbook.order()[0]!, area, calculation.valueAt)).toEqual([
    { Network: 'One', Clicks: 2304, Calls: 6, Both: 2310 },
    { Network: 'Two', Clicks: 3120, Calls: 4, Both: 3124 },
  ])
})
