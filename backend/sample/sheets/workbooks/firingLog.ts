/*
 * Makes up 8000 firings that end on the day of the start and lays them out as a log, a summary by
 * kiln and a pivot table by month. The firings are worked out once in `firingLog`, and all three
 * sheets are filled from that list, so their figures agree. Numbers come from `thrown`, which
 * depends only on its arguments, so a new start moves the dates and leaves the rest alone.
 * `emptyLog` stands apart and offers just the headings.
 */
import type { SampleStart } from '~/backend/server/samples/sample'
import { type Cell, dark, formula, sheetOf } from './sheetOf'

const count = 8000
const kilns: [name: string, hours: number, pieces: number][] = [
  ['Big kiln', 14, 220],
  ['Front kiln', 11, 120],
  ['Test kiln', 6, 24],
]
const programs: [name: string, degrees: number][] = [
  ['Bisque', 1000],
  ['Stoneware', 1240],
  ['Porcelain', 1280],
  ['Lustre', 780],
]
/** Day 0 of spreadsheets lies so many days before that of computers. */
const firstDay = 25_569

/** A number that looks thrown and is the same each time. */
const thrown = (at: number, most: number) => Math.floor((((at * 7919 + 104_729) % 1013) / 1013) * most)

const strong = { bold: true }
const underlined = { ...strong, borderBottom: true }

/** A pivot table of firings by month and kiln, with the figures that it works out by itself when it is opened. */
function byMonth(firings: { month: string; kiln: string }[]) {
  // Sorted once and used for headings and counts alike, so each figure lands under its own kiln.
  const names = kilns.map(([name]) => name).toSorted()
  // Months are written as year and month with leading zeros, so sorting them as text puts them in
  // order of time.
  const months = [...new Set(firings.map(({ month }) => month))].toSorted()
  const counts = new Map<string, number>()
  for (const { month, kiln } of firings) {
    // Each firing counts twice: for its kiln in that month, and under a key without a month, from
    // which the Grand Total row is read.
    for (const key of [`${month} ${kiln}`, ` ${kiln}`]) counts.set(key, (counts.get(key) ?? 0) + 1)
  }
  // A kiln without firings in a month gives null, not 0.
  const countsOf = (month: string) => names.map((name) => counts.get(`${month} ${name}`) ?? null)
  return sheetOf(
    'By month',
    [
      [
        { value: 'Month', format: underlined },
        ...names.map((name) => ({ value: `${name} - Firings`, format: { ...underlined, align: 'right' } })),
      ],
      ...months.map((month): Cell[] => [month, ...countsOf(month)]),
      [{ value: 'Grand Total', format: strong }, ...countsOf('').map((value) => ({ value, format: strong }))],
    ],
    {
      frozenRows: 1,
      colWidths: { 1: 150, 2: 150, 3: 150 },
      pivot: {
        sheetId: 'log',
        first: 'A1',
        last: 'H10000',
        config: {
          rowFields: ['Month'],
          columnFields: ['Kiln'],
          valueFields: [{ field: 'Day', label: 'Firings', aggregation: 'count' }],
          showSubtotals: true,
          showColumnTotals: true,
        },
      },
    },
  )
}

/** Every firing of three kilns, the newest last. */
export function firingLog(start: SampleStart) {
  // Milliseconds become whole days and then the day number of spreadsheets. Noon keeps the
  // rounding down on the same day even if the time zone is some hours off.
  const today = Math.floor(Date.parse(start.at(0, '12:00')) / 86_400_000) + firstDay
  const firings = Array.from({ length: count }, (_, at) => {
    // The kilns take turns, so three firings in a row belong to three kilns.
    const [kiln = '', hours = 0, pieces = 0] = kilns[at % kilns.length] ?? []
    const [program = '', degrees = 0] = programs[thrown(at, programs.length)] ?? []
    // Up to about a fifth of the places stay empty: the big kiln holds between 177 and 220 pieces.
    // The number added to `at` differs from figure to figure, so they don't rise and fall
    // together.
    const placed = pieces - thrown(at + 3, Math.ceil(pieces / 5))
    // Counted back from the end, so the last three firings fall on today and the first lies 2666
    // days earlier.
    const day = today - Math.floor((count - 1 - at) / kilns.length)
    // Peaks stray from 6 degrees below the program to 5 above, and hours grow by 0 to 2 in halves.
    // Pieces are lost where a throw of 0 to 99 is below 8, and then 1 to 6 of them.
    return {
      day,
      month: new Date((day - firstDay) * 86_400_000).toISOString().slice(0, 7),
      kiln,
      program,
      degrees: degrees + thrown(at + 5, 12) - 6,
      hours: hours + thrown(at + 7, 5) / 2,
      placed,
      lost: thrown(at + 11, 100) < 8 ? 1 + thrown(at, 6) : 0,
    }
  })
  const date = { numberFormat: 'date', dateFormat: 'D MMM YYYY' }
  const isOverTexts = (value: string) => ['Month', 'Kiln', 'Program'].includes(value)
  const head = (value: string): Cell => ({ value, format: isOverTexts(value) ? dark : { ...dark, align: 'right' } })
  // The summary refers to these columns by letter: C is the kiln, G the pieces and H the lost
  // ones. Moving a column means changing those formulas too.
  const log = sheetOf(
    'Log',
    [
      ['Day', 'Month', 'Kiln', 'Program', 'Peak, °C', 'Hours', 'Pieces', 'Lost'].map(head),
      ...firings.map(({ day, month, kiln, program, degrees, hours, placed, lost }): Cell[] => [
        { value: day, format: date },
        month,
        kiln,
        program,
        degrees,
        hours,
        placed,
        lost,
      ]),
    ],
    { frozenRows: 1, colWidths: { 0: 110, 1: 80, 2: 110 } },
  )
  const sumOf = (kiln: string, part: 'placed' | 'lost') =>
    firings.reduce((sum, firing) => sum + (firing.kiln === kiln ? firing[part] : 0), 0)
  const summary = sheetOf(
    'By kiln',
    [
      ['Kiln', 'Firings', 'Pieces', 'Lost', 'Share lost'].map(head),
      ...kilns.map(([kiln], at): Cell[] => {
        // Kiln 0 stands in row 2, below the headings, and the formulas read its name from column A
        // of that row.
        const row = at + 2
        const [placed, lost] = [sumOf(kiln, 'placed'), sumOf(kiln, 'lost')]
        return [
          kiln,
          formula(`=COUNTIF(Log!C:C,A${row})`, firings.filter((firing) => firing.kiln === kiln).length),
          formula(`=SUMIF(Log!C:C,A${row},Log!G:G)`, placed),
          formula(`=SUMIF(Log!C:C,A${row},Log!H:H)`, lost),
          formula(`=D${row}/C${row}`, lost / placed, { numberFormat: 'percent', decimalPlaces: 2 }),
        ]
      }),
    ],
    { frozenRows: 1 },
  )
  return { activeSheetId: log.id, currency: 'EUR', sheets: [log, summary, byMonth(firings)] }
}

/** The same columns for another kiln, with nothing in them. */
export const emptyLog = (() => {
  // Repeats the headings of the full log by hand, so a column added there has to be added here as
  // well.
  const heads = ['Day', 'Month', 'Kiln', 'Program', 'Peak, °C', 'Hours', 'Pieces', 'Lost']
  const log = sheetOf('Log', [heads.map((value) => ({ value, format: dark }))], { frozenRows: 1 })
  return { activeSheetId: log.id, currency: 'EUR', sheets: [log] }
})()
