/*
 * Checks how text and workbook files become cells, from single fields up to whole books. Workbooks
 * are built in memory with the writers of hucre and read back through `readWorkbookFile`, so most
 * expectations cover a round trip. Where the writer can't make the file that is needed, its zip is
 * opened with fflate, one XML part is changed and the whole is packed again. Days are expected as
 * serial numbers, in which 46023 is 1 January 2026.
 */
import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate'
import { writeOds } from 'hucre/ods'
import { writeXlsx } from 'hucre/xlsx'
import { expect, it } from 'vitest'
import { fileStyle } from '~/modules/sheets/export/fileStyle'
import { formatValue } from '~/modules/sheets/formats/formatValue'
import { detectDelimiter, readDelimitedCells } from './readDelimitedCells'
import { readWorkbookFile } from './readWorkbookFile'
import { typedImportValue } from './typedImportValue'
import { workbookColorToHex } from './workbookColors'

/**
 * A reader who writes the day before the month and a point before decimals. Tests below pass texts
 * that go against both, to show that the file comes first.
 */
const british = { locale: 'en-GB', currency: 'GBP' }

// The same "1,250" is 1250 where the point is the decimal sign and 1.25 where the comma is. Texts
// stay texts where a number would lose something: 12345678901234567 is beyond 2^53 and would come
// back with another last digit.
it.each([
  [' 42 ', '.', 42],
  ['12,50', ',', 12.5],
  ['1.250,50', ',', 1250.5],
  ['1,250', '.', 1250],
  ['1,250', ',', 1.25],
  ['-3.5', '.', -3.5],
  [true, '.', 1],
  // These would not read the same again.
  ['00417', '.', '00417'],
  ['12345678901234567', '.', '12345678901234567'],
  ['12E3', '.', '12E3'],
  ['22 33 44 55', '.', '22 33 44 55'],
  ['+47 22 33', '.', '+47 22 33'],
  ['2026-09-01', '.', '2026-09-01'],
  ['  ', '.', null],
] as const)('reads the field %j', (raw, decimal, value) => {
  // `toBe` tells the text "00417" from the number 417, which is the point of half the rows.
  expect(typedImportValue(raw, decimal)).toBe(value)
})

it('finds the sign between fields, also beside decimal commas', () => {
  // One comma and one semicolon are a tie, which the comma wins.
  expect(detectDelimiter('a,b;c\n')).toBe(',')
  expect(detectDelimiter('a|b|c')).toBe('|')
  // Each line has three commas and only two semicolons, so a plain count would choose wrongly: the
  // commas stand inside the numbers.
  expect(detectDelimiter('12,5;13,5;14,5\n15,5;16,5;17,5')).toBe(';')
  // The price 12,50 can only hold a decimal comma, so 1.200,00 in the same column is 1200 even for
  // a British reader. The line of bare semicolons and the empty one take up no row, which makes
  // 00418 the third. An apostrophe in front keeps =x a text and is itself dropped.
  const { cells, maxRow, maxCol } = readDelimitedCells(
    'Article;Price;Note\r\n00417;12,50;"big ""old"" one; blue"\r\n;;\r\n\r\n00418;1.200,00;\'=x',
    british,
  )
  expect(cells).toEqual({
    A1: { value: 'Article' },
    B1: { value: 'Price' },
    C1: { value: 'Note' },
    A2: { value: '00417' },
    B2: { value: 12.5 },
    C2: { value: 'big "old" one; blue' },
    A3: { value: '00418' },
    B3: { value: 1200 },
    C3: { value: '=x' },
  })
  // Both count from zero: three rows and three columns end at 2.
  expect([maxRow, maxCol]).toEqual([2, 2])
})

it('makes numbers of days that read the same again', () => {
  // The line `sep=;` names the delimiter and is no row. There is no 31 February, so that field
  // stays text. 3/14/2026 can only have the month first, and the field beside it follows: 1/2/2026
  // is 2 January, 46024, against the habit of the British reader.
  const { cells } = readDelimitedCells('sep=;\n01.03.2026;2026-03-01;31.02.2026;3/14/2026;1/2/2026', british)
  expect(Object.values(cells).map(({ value, format }) => [value, format?.dateFormat])).toEqual([
    [46082, 'DD.MM.YYYY'],
    [46082, 'YYYY-MM-DD'],
    ['31.02.2026', undefined],
    [46095, 'M/D/YYYY'],
    [46024, 'M/D/YYYY'],
  ])
  // Where no row tells the order, it is that of the reader.
  const american = { locale: 'en-US', currency: 'USD' }
  const days = [british, american].map((customs) => readDelimitedCells('1/2/2026', customs).cells.A1?.value)
  // 46054 is 1 February and 46024 is 2 January 2026.
  expect(days).toEqual([46054, 46024])
})

it('reads each column of a file as a whole, and knows a row of names above them', () => {
  // Most columns hold one field that settles the other. 15/01 must have the day first, so
  // 02/03/1991 is 2 March. The zero of 0800 makes a name of 3000 as well, and 5E3 does the same
  // for 412. The quoted fee has a comma that must not split the row.
  const rows = [
    'Name,Born,Fee,Paid,Begins,Phone,Post code,Article',
    'Ann,02/03/1991,$275.00,12.5%,09:30,0412 345 678,3000,5E3',
    'Ben,15/01/2570,"$1,250.00",100%,17:05,0398 765 432,0800,412',
  ]
  const read = readDelimitedCells(rows.join('\n'), { locale: 'en-AU', currency: 'AUD' })
  // Gives value and kind for the columns A to H of a row, counted from one. The headings stay in
  // row 1, so Ann is in row 2.
  const shown = (row: number) =>
    'ABCDEFGH'.split('').map((col) => [read.cells[col + row]?.value, read.cells[col + row]?.format?.numberFormat])
  expect(read.hasHeadings).toBe(true)
  expect(shown(2)).toEqual([
    ['Ann', undefined],
    [33299, 'date'],
    [275, 'currency'],
    [0.125, 'percent'],
    [9.5 / 24, 'time'],
    ['0412 345 678', undefined],
    ['3000', undefined],
    ['5E3', undefined],
  ])
  // The year 2570 is read as one of the Buddhist calendar, 543 years ahead, so the day is 15
  // January 2027, or 46402. 17:05 is 1025 of the 1440 minutes of a day.
  expect(shown(3).map(([value]) => value)).toEqual(['Ben', 46402, 1250, 1, 1025 / 1440, '0398 765 432', '0800', '412'])
  // Where both rows are plain words nothing sets the first apart, and the answer is left
  // undefined, not false.
  expect(readDelimitedCells('Oslo,Bergen\nParis,Lyon', british).hasHeadings).toBeUndefined()
})

it('takes the colours of a workbook, except for the usual black and white', () => {
  // Black written as FF000000 counts as the usual colour and gives nothing, while 000000 without
  // the leading pair is kept. Theme colour 0 is white, and a tint of -0.05 takes a twentieth off:
  // 255 × 0.95 is about 242, or F2. Theme 12 names no colour and gives undefined.
  const colors = [
    { rgb: 'FF000000' },
    { rgb: '000000' },
    { theme: 4 },
    { theme: 1 },
    { theme: 0, tint: -0.05 },
    { theme: 12 },
  ]
  expect(colors.map((color) => workbookColorToHex(color))).toEqual([
    undefined,
    '#000000',
    '#4472C4',
    undefined,
    '#F2F2F2',
    undefined,
  ])
})

/**
 * Months count from zero here, so this is 3 August 2026, the 46237 expected below. `Date.UTC`
 * keeps the day the same in whatever time zone the tests run.
 */
const day = new Date(Date.UTC(2026, 7, 3))
/**
 * Keys of `cells` are row and column from zero, and add style or formula to what `rows` holds. The
 * formula at 3,1 stands below the three rows and makes the fourth. The width of 20 characters
 * comes back as 145 pixels: 20 × 7 + 5.
 */
const sheet = {
  name: 'Orders',
  rows: [
    ['Day', 'Sum', true],
    [day, 12.5],
    [day, 3],
  ],
  cells: new Map([
    [
      '0,0',
      {
        value: 'Day',
        style: { font: { bold: true }, fill: { type: 'pattern', pattern: 'solid', fgColor: { rgb: '33483F' } } },
      },
    ],
    ['1,0', { value: day, style: { numFmt: 'dd.mm.yyyy' } }],
    ['1,1', { value: 12.5, style: { numFmt: '#,##0.00 [$€-407]' } }],
    ['3,1', { formula: 'SUM(B2:B3)', formulaResult: 15.5 }],
  ]),
  merges: [{ startRow: 4, endRow: 4, startCol: 0, endCol: 1 }],
  columns: [{ width: 20 }],
  freezePane: { rows: 1 },
} as const

it('keeps colours, formulas, days, widths and merged cells of a workbook', async () => {
  const book = { sheets: [sheet, { name: 'Empty', rows: [] }] } as unknown as Parameters<typeof writeXlsx>[0]
  const { sheets, sheetNames, leftOut } = await readWorkbookFile(await writeXlsx(book), 'orders.xlsx')
  // The sheet without rows is still listed. The `true` in C1 can only come in as 1, which "truths"
  // reports as left out.
  expect([sheetNames, leftOut]).toEqual([['Orders', 'Empty'], ['truths']])
  const [found] = sheets
  expect(found).toMatchObject({
    rowCount: 4,
    columnCount: 3,
    colWidths: { 0: 145 },
    frozenRows: 1,
    mergedCells: [{ startRow: 4, endRow: 4, startCol: 0, endCol: 1 }],
    cells: {
      A1: { value: 'Day', format: { bold: true, bgColor: '#33483F' } },
      C1: { value: 1 },
      A2: { value: 46237, format: { numberFormat: 'date', dateFormat: 'DD.MM.YYYY' } },
      B2: { value: 12.5, format: { numberFormat: 'currency', currency: 'EUR', decimalPlaces: 2 } },
      B4: { value: 15.5, formula: '=SUM(B2:B3)' },
    },
  })
  // The same book in the open format must give the same day and the same formula; its styles are
  // not compared here.
  const ods = await readWorkbookFile(await writeOds(book), 'orders.ods')
  expect(ods.sheets[0]?.cells).toMatchObject({ A2: { value: 46237 }, B4: { formula: '=SUM(B2:B3)' } })
})

it('keeps times, currencies and formulas over tables, and the results of formulas that it cannot work out', async () => {
  const time = (value: number, numFmt: string) => ({ value, style: { numFmt } })
  // Holds formulas that lean on a table or on named ranges, which must be rewritten to plain
  // addresses, since neither tables nor names come along.
  const book = {
    sheets: [
      {
        name: 'Hours',
        rows: [['Name', 'Hours'], ['Ida', 8], ['Jon', 7.5], [], [0.75, 1.5625, 12.5, 12.5]],
        cells: new Map<string, object>([
          ['1,2', { formula: 'Work[[#This Row],[Hours]]*2', formulaResult: 16 }],
          ['2,2', { formula: 'SUM(Work[Hours])', formulaResult: 15.5 }],
          ['3,2', { formula: 'WEBSERVICE("https://a.example")', formulaResult: 'Ours' }],
          ['3,3', { formula: 'Rate*100', formulaResult: 30 }],
          ['3,4', { formula: 'SUM(Moving)', formulaResult: 8 }],
          ['4,0', time(0.75, 'hh:mm')],
          ['4,1', time(1.5625, '[h]:mm')],
          ['4,2', time(12.5, '"$"#,##0.00')],
          ['4,3', time(12.5, '#,##0.00\\ "kr"')],
        ]),
        tables: [{ name: 'Work', range: 'A1:B3', columns: [{ name: 'Name' }, { name: 'Hours' }] }],
      },
    ],
    namedRanges: [
      { name: 'Rate', range: '0.1+0.2' },
      { name: 'Moving', range: 'OFFSET(Hours!$B$2,0,0,1,1)' },
    ],
  } as unknown as Parameters<typeof writeXlsx>[0]
  const { sheets, leftOut } = await readWorkbookFile(await writeXlsx(book), 'hours.xlsx', 'nb')
  expect(leftOut).toEqual(['tables', 'filters', 'names', 'formulas'])
  // The column Hours of the table is B2:B3 without its heading, so the sum is 8 + 7.5 = 15.5. A
  // name is put in as its text within brackets: (0.1+0.2)*100 is 30, where 0.1+0.2*100 would be
  // 20.1. 1.5625 days are 37:30, and only [h] shows hours past 24. The sign "kr" becomes NOK for a
  // reader with the locale nb.
  expect(sheets[0]?.cells).toMatchObject({
    C2: { value: 16, formula: '=B2*2' },
    C3: { value: 15.5, formula: '=SUM($B$2:$B$3)' },
    C4: { value: 'Ours' },
    D4: { value: 30, formula: '=(0.1+0.2)*100' },
    E4: { value: 8, formula: '=SUM((OFFSET(Hours!$B$2,0,0,1,1)))' },
    A5: { value: 0.75, format: { numberFormat: 'time' } },
    B5: { value: 1.5625, format: { numberFormat: 'time', dateFormat: '[h]:mm' } },
    C5: { value: 12.5, format: { currency: 'USD' } },
    D5: { value: 12.5, format: { currency: 'NOK' } },
  })
  // Asked on its own, because `toMatchObject` passes over a property that it was not told of. C4
  // keeps its result and loses its formula.
  expect(sheets[0]?.cells.C4?.formula).toBeUndefined()
})

/** As other programs write it: ours asks them to work everything out anew. */
async function withResults(book: object): Promise<Uint8Array> {
  // Takes the flag for full recalculation out of `xl/workbook.xml` and packs the other parts as
  // they were. While that flag stands, results in the file are not compared with ours, as the end
  // of the next test shows.
  const file = unzipSync(await writeXlsx(book as never))
  const content = strFromU8(file['xl/workbook.xml'] ?? new Uint8Array())
  return zipSync({ ...file, 'xl/workbook.xml': strToU8(content.replace(' fullCalcOnLoad="1"', '')) })
}

it('keeps the result of the file where a rare function gives something else here', async () => {
  // The ages over 40 paid 250 + 450 = 700, so DSUM agrees with its file. LARGE gives 450 where the
  // file says 99, so C2 keeps 99 and loses its formula. C3 reads that 99 and agrees. SUM would be
  // 950 and not 0, yet it keeps its formula, being no rare function.
  const formulas: [formula: string, result: number][] = [
    ['DSUM(A1:B4,2,D1:D2)', 700],
    ['LARGE(B2:B4,1)', 99],
    // Only its own result is compared, not what it reads.
    ['LARGE(C2:C2,1)', 99],
    ['SUM(B2:B4)', 0],
  ]
  const rows = [
    ['Age', 'Paid', null, 'Age'],
    [31, 250, null, '>40'],
    [45, 250],
    [52, 450],
  ]
  // The third column, from C1 down, in the order of `formulas`.
  const cells = new Map(formulas.map(([formula, formulaResult], row) => [`${row},2`, { formula, formulaResult }]))
  const book = { sheets: [{ name: 'People', rows, cells }] }
  const found = await readWorkbookFile(await withResults(book), 'people.xlsx')
  const read = ['C1', 'C2', 'C3', 'C4'].map((key) => found.sheets[0]?.cells[key])
  expect(read.map((cell) => cell?.formula !== undefined)).toEqual([true, false, true, true])
  expect([read[1]?.value, found.leftOut]).toEqual([99, ['formulas']])
  // Results of a program that leaves the sums to others say nothing.
  const asked = await readWorkbookFile(await writeXlsx(book as never), 'people.xlsx')
  expect([asked.sheets[0]?.cells.C2?.formula, asked.leftOut]).toEqual(['=LARGE(B2:B4,1)', []])
})

it('keeps hidden and protected sheets as they are, and names what it leaves out', async () => {
  const styled = (value: number, style: object) => ({ value, style })
  // The sign kr belongs to several currencies and is taken for the company's SEK, while zł is PLN
  // whatever the company uses. A code with zeros, a unit such as kg or the general sign ¤¤ names
  // no currency.
  const codes = ['#,##0 "kr";[Red]-#,##0 "kr"', '00000', '#,##0 [$zł-415]', '0 "kg"', '#,##0 [$¤¤]']
  const cells = new Map(codes.map((numFmt, col) => [`0,${col}`, styled(417, { numFmt })]))
  const book = {
    sheets: [
      { name: 'Prices', rows: [[417, 417, 417, 417, 417]], cells },
      { name: 'Costs', rows: [[1]], hidden: true, protection: { sheet: true } },
      {
        name: 'Stock',
        rows: [[1]],
        cells: new Map([['0,0', styled(1, { border: { top: { style: 'thin' }, bottom: { style: 'double' } } })]]),
      },
      {
        name: 'Form',
        rows: [[1]],
        protection: { sheet: true },
        cells: new Map([['0,0', styled(1, { protection: { locked: false }, alignment: { textRotation: 90 } })]]),
      },
    ],
  } as unknown as Parameters<typeof writeXlsx>[0]
  const { sheets, leftOut } = await readWorkbookFile(await writeXlsx(book), 'prices.xlsx', 'en', 'SEK')
  expect(leftOut).toEqual(['letters', 'borders', 'protection'])
  expect(Object.values(sheets[0]?.cells ?? {}).map(({ format }) => format?.currency)).toEqual([
    'SEK',
    undefined,
    'PLN',
    undefined,
    undefined,
  ])
  // Costs stays both hidden and protected. Form is protected in its file too, but has a cell that
  // is unlocked, and comes in without protection. What does not apply is undefined and not false.
  expect(sheets.map(({ isHidden, isProtected }) => [isHidden, isProtected])).toEqual([
    [undefined, undefined],
    [true, true],
    [undefined, undefined],
    [undefined, undefined],
  ])
})

it('takes the sign of a currency for that of the company, unless the file names a country', async () => {
  // A bare $ is MXN for a company that uses MXN, and USD for one that uses EUR, which has no
  // dollar of its own. With a country in the code, the company's currency no longer counts: 80A
  // gives MXN to a company with USD.
  const cases: [code: string, own: string, currency: string][] = [
    ['"$"#,##0.00', 'MXN', 'MXN'],
    ['"$"#,##0.00', 'EUR', 'USD'],
    ['[$$-80A]#,##0.00', 'USD', 'MXN'],
    ['[$$-409]#,##0.00', 'MXN', 'USD'],
    ['"¥"#,##0', 'CNY', 'CNY'],
  ]
  // The locale is es-MX in every case, so the differences come from the code and the company's
  // currency alone.
  const read = cases.map(async ([numFmt, own]) => {
    const cells = new Map([['0,0', { value: 9216, style: { numFmt } }]])
    const book = await writeXlsx({ sheets: [{ name: 'Ads', rows: [[9216]], cells }] } as never)
    return (await readWorkbookFile(book, 'ads.xlsx', 'es-MX', own)).sheets[0]?.cells.A1?.format?.currency
  })
  // `Promise.all` answers in the order of the cases, whichever book is read first.
  expect(await Promise.all(read)).toEqual(cases.map(([, , currency]) => currency))
})

it('shows codes that are none of its kinds as their file does, and writes them out again', async () => {
  const shown: [code: string, value: number, text: string, format?: object][] = [
    ['0000', 155, '0155'],
    ['[h]:mm', 1.5, '36:00', { numberFormat: 'time', dateFormat: '[h]:mm' }],
    ['hh:mm:ss', 0.520845, '12:30:01', { numberFormat: 'time', dateFormat: 'HH:mm:ss' }],
    ['#,##0,', 1_234_567, '1\u00a0235'],
    ['0.00E+00', 12_345, '1,23E+04', { numberFormat: 'scientific', decimalPlaces: 2 }],
    ['# ?/?', 2.75, '2 3/4', { numberFormat: 'fraction' }],
    ['0.0 "kg"', 12.5, '12,5 kg'],
    ['#,##0.00 "kr";[Red]-#,##0.00 "kr"', -1250.5, '-1\u00a0250,50 kr'],
    ['d "de" mmmm', 45_356, '5 de mars', { numberFormat: 'date', dateFormat: 'D de MMMM' }],
  ]
  const cells = new Map(shown.map(([numFmt, value], row) => [`${row},0`, { value, style: { numFmt } }]))
  const book = { sheets: [{ name: 'Codes', rows: shown.map(([, value]) => [value]), cells }] }
  const found = await readWorkbookFile(await writeXlsx(book as never), 'codes.xlsx', 'nb', 'NOK')
  const read = Object.values(found.sheets[0]?.cells ?? {})
  expect(read.map(({ value, format }) => formatValue(value, format, { locale: 'nb', currency: 'NOK' }))).toEqual(
    shown.map(([, , text]) => text),
  )
  // `numberCode` must be the very code of the file, for the kinds that have no format of their
  // own.
  expect(read.map(({ format }) => format)).toEqual(
    shown.map(([numberCode, , , format]) => format ?? expect.objectContaining({ numberCode })),
  )
  // Closes the circle: the format read from a code has to give the same code when it is written
  // out, letter for letter.
  expect(read.map(({ format = {} }) => fileStyle(format, 'NOK').numFmt)).toEqual(shown.map(([code]) => code))
})

it('keeps errors that stand in a file without a formula', async () => {
  // The error is written as a plain value. It comes back with itself as the formula, =#N/A, beside
  // the value.
  const { sheets } = await readWorkbookFile(
    await writeXlsx({ sheets: [{ name: 'Log', rows: [['#N/A']] }] }),
    'log.xlsx',
  )
  expect(sheets[0]?.cells).toMatchObject({ A1: { value: '#N/A', formula: '=#N/A' } })
})

it('finds hidden sheets of the open kind of file', async () => {
  const file = unzipSync(
    await writeOds({
      sheets: [
        { name: 'Costs', rows: [[1]] },
        { name: 'Prices', rows: [[2]] },
      ],
    }),
  )
  const content = strFromU8(file['content.xml'] ?? new Uint8Array())
  // A table is hidden through a style that it refers to by name, so the test needs both the style
  // and the reference.
  const style =
    '<style:style style:name="ta9" style:family="table"><style:table-properties table:display="false"/></style:style>'
  // The list of styles may be one closed tag or an open one, and the new style has to land inside
  // it either way. The second `replace` has a string to look for and so changes only the first
  // match: Costs is hidden and Prices is not.
  file['content.xml'] = strToU8(
    content
      .replace(/<office:automatic-styles\s*\/>|<office:automatic-styles>/, (tag) =>
        tag.endsWith('/>') ? `<office:automatic-styles>${style}</office:automatic-styles>` : tag + style,
      )
      .replace('<table:table ', '<table:table table:style-name="ta9" '),
  )
  const { sheets } = await readWorkbookFile(zipSync(file), 'prices.ods')
  expect(sheets.map(({ isHidden }) => isHidden)).toEqual([true, undefined])
})
