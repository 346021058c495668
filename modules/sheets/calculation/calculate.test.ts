/*
 * Checks the calculation of formulas through a real workbook: small sheets are opened, cells or
 * rows are written, and what the cells then show is compared. Most tests go through `open`, which
 * builds the workbook, works it out once and hands back helpers that write by an address such as
 * "A1" and read the text shown there. Each write goes to the workbook first, and the changes that
 * it returns go to `follow`, which is how results learn of them. Tests that need the functions
 * loaded separately wait for `loadOtherFunctions` before they open a sheet, because `open` calls
 * `begin` a single time. The customs of a workbook and work spread over several turns are tested
 * with a calculation made by hand.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { toShownFormula, toStoredFormula } from '~/modules/sheets/formulas/storedFormula'
import { findFunction, loadOtherFunctions } from '~/modules/sheets/formulas/functions/library'
import { namesElsewhere } from '~/modules/sheets/formulas/functions/namesElsewhere'
import { toText } from '~/modules/sheets/formulas/values'
import { parseCellKey } from '~/modules/sheets/model/address'
import { cellAt, keyAt, type Write } from '~/modules/sheets/model/openSheet'
import { emptySheet, type SpreadsheetData } from '~/modules/sheets/model/sheet'
import { openStored, writeStored } from '~/modules/sheets/model/storedWorkbook'
import { createWorkbook, keyIn } from '~/modules/sheets/model/workbook'
import { createCalculation } from './calculate'

/**
 * Keys are addresses such as "A1". A text that begins with "=" becomes a formula in `sheetWith`,
 * everything else a plain value.
 */
type Cells = { [key: string]: string | number }

/**
 * Formulas are stored with the value null, so a number that a test finds in such a cell has been
 * worked out and cannot be a stored one.
 */
const sheetWith = (name: string, cells: Cells) => ({
  ...emptySheet(name, name.toLowerCase()),
  cells: Object.fromEntries(
    Object.entries(cells).map(([key, value]) => [
      key,
      String(value).startsWith('=') ? { value: null, formula: String(value) } : { value },
    ]),
  ),
})

/**
 * Results can be read right after this returns as long as the work fits into a moment. For larger
 * sheets, wait for `settle` first.
 */
function open(...sheets: SpreadsheetData['sheets']) {
  const workbook = createWorkbook()
  openStored(workbook, { sheets, activeSheetId: '' })
  const calculation = createCalculation(workbook)
  calculation.begin()
  const first = workbook.order()[0]!
  // Row and column count from 0, so "B1" is row 0, column 1. The `!` means that a mistyped address
  // in a test throws.
  const placeOf = (key: string) => parseCellKey(key)!
  const shown = (key: string, sheet = first) => toText(calculation.valueAt(sheet, placeOf(key).row, placeOf(key).col))
  // The calculation does not watch the workbook. Without `follow` the cells would be written and
  // the results would stay as they were.
  const write = (...writes: Write[]) => calculation.follow(workbook.write(writes))
  // Cells are kept under the ids of their row and column, which stay when rows move. `keyAt` turns
  // the place seen now into those ids, so after an insertion "A2" means the new second row. Null
  // clears the cell.
  const set = (key: string, value: number | null) =>
    write(['cells', keyIn(first, keyAt(first, placeOf(key).row, placeOf(key).col)), value === null ? null : { value }])
  // Turns the stored formula back into addresses as they stand now, which is how a test sees that
  // a reference has moved. A cell without a formula gives an empty text.
  const formula = (key: string) =>
    toShownFormula(cellAt(first, placeOf(key).row, placeOf(key).col)?.formula ?? '', first, workbook)
  const stored = () => writeStored(workbook, calculation, first.id)
  return { workbook, first, shown, write, set, formula, stored, settle: calculation.settle }
}

let book: ReturnType<typeof open>
// Opened anew for each test, since tests write into it. The formulas form chains: A4 is 4+5+6=15
// and B1 is 30, while B2 goes through the other sheet and back, 4*10+1=41.
beforeEach(() => {
  book = open(
    sheetWith('Prices', { A1: 4, A2: 5, A3: 6, A4: '=SUM(A1:A3)', B1: '=A4*2', B2: "='Plan B'!A1+1", C1: '=A1/0' }),
    sheetWith('Plan B', { A1: '=Prices!A1*10' }),
  )
})

it('works out what a change reaches, also on other sheets', () => {
  const { shown, set } = book
  expect(['A4', 'B1', 'B2', 'C1'].map((key) => shown(key))).toEqual(['15', '30', '41', '#DIV/0!'])
  // One write has to reach both sheets: A4 becomes 10+5+6=21, B1 42, and B2 10*10+1=101 by way of
  // 'Plan B'.
  set('A1', 10)
  expect(['A4', 'B1', 'B2'].map((key) => shown(key))).toEqual(['21', '42', '101'])
})

it('reads texts by the customs of the workbook, whoever opens it', () => {
  const workbook = createWorkbook()
  const cells = { A1: '=MONTH("02/03/1991")', B1: '="$1,250.50"*2' }
  openStored(workbook, { sheets: [sheetWith('Members', cells)], activeSheetId: '' })
  // The region comes from the last argument and replaces the locale for reading texts, while the
  // currency stays. With "en-AU" the day stands first, so "02/03/1991" is in March and gives 3;
  // "en-US" would give 2.
  const calculation = createCalculation(workbook, undefined, { locale: 'en-US', currency: 'USD' }, () => 'en-AU')
  calculation.begin()
  expect([0, 1].map((col) => calculation.valueAt(workbook.order()[0]!, 0, col))).toEqual([3, 2501])
})

it('writes and compares numbers in texts with the comma of the workbook', () => {
  const workbook = createWorkbook()
  // A1 is 1.125. Joined to a text it becomes "1,125", and that text has to be read back as the
  // same number, so C1 is 2.25. In D1 the three counts are 1 (1.125 is above 1,1), 0 (it is not
  // above itself) and 1 (it equals itself), joined to "101". The text in B1 counts in none of
  // them.
  const cells = {
    A1: '=9/8',
    B1: '=A1&" kg"',
    C1: '=(A1&"")*2',
    D1: '=COUNTIF(A1:B1,">1,1")&COUNTIF(A1:B1,">"&A1)&COUNTIF(A1:B1,A1&"")',
    E1: '=TEXT(A1*1000,"#.##0,00")',
  }
  openStored(workbook, { sheets: [sheetWith('Weights', cells)], activeSheetId: '' })
  const calculation = createCalculation(workbook, undefined, { locale: 'en-US', currency: 'USD' }, () => 'de-DE')
  calculation.begin()
  const shown = [1, 2, 3, 4].map((col) => calculation.valueAt(workbook.order()[0]!, 0, col))
  expect(shown).toEqual(['1,125 kg', 2.25, '101', '1.125,00'])
})

it('follows a formula that was cleared while rows moved and is written once more', () => {
  const { first, write, set, shown } = book
  const place = keyIn(first, keyAt(first, 0, 1))
  const cell = cellAt(first, 0, 1)!
  // Clearing B1 and moving rows in one write makes the calculation begin anew, so no new node is
  // made for B1. The row goes in at index 9, below all the cells, so the addresses used here stay
  // the same.
  write(['cells', place, null], ...first.rows.insert(9, 1).map(([id, at]): Write => ['rows', keyIn(first, id), at]))
  set('A1', 10)
  // The formula is the same text as before. `follow` must also compare the sheet that the former
  // node belongs to, or it would take that node for current and leave it unlinked.
  write(['cells', place, cell])
  expect(shown('B1')).toBe('42')
  // A second change shows that B1 is linked again and was not merely worked out once: 4+5+6=15,
  // doubled 30.
  set('A1', 4)
  expect(shown('B1')).toBe('30')
})

it('counts a row that comes into a sum, and leaves the formulas as they are stored', () => {
  const { shown, set, write, formula, first, stored, workbook } = book
  // A copy as text, because the cells are compared with themselves after the write.
  const kept = JSON.stringify([...first.cells])
  const inserted = first.rows.insert(1, 1)
  write(...inserted.map(([id, place]): Write => ['rows', keyIn(first, id), place]))
  // Moving rows changes only where row ids stand. Formulas refer to ids, so no stored cell may
  // change, although the sum below is shown with a longer range.
  expect(JSON.stringify([...first.cells])).toBe(kept)
  expect([formula('A5'), shown('A5')]).toEqual(['=SUM(A1:A4)', '15'])
  // The new, empty row lies within the sum, so a value in it counts: 4+100+5+6=115, and B1 doubles
  // it to 230.
  set('A2', 100)
  expect([shown('A5'), shown('B1')]).toEqual(['115', '230'])

  // The first row of the sum goes, and with it what named it alone.
  const removed = first.rows.remove(0, 0)
  write(...removed.map(([id, place]): Write => ['rows', keyIn(first, id), place]))
  // Without the 4 of the first row the sum is 111. The range shrinks to the rows that are left,
  // whereas 'Plan B' named just the cell that went and has nothing to fall back on, hence #REF!.
  expect([formula('A4'), shown('A4')]).toEqual(['=SUM(A1:A3)', '111'])
  expect(shown('A1', workbook.order()[1])).toBe('#REF!')

  // Stored and opened again, everything has the numbers that it had.
  const again = open(...stored().sheets)
  expect([again.formula('A4'), again.shown('A4')]).toEqual(['=SUM(A1:A3)', '111'])
  // Row ids survive storing. Id 0 belonged to the removed row and is left out of the comparison,
  // since it is not stored.
  expect([...again.first.cells.keys()].toSorted()).toEqual([...first.cells.keys()].filter((id) => id !== 0).toSorted())
})

it('counts nothing twice where a subtotal stands above the last one', async () => {
  await loadOtherFunctions()
  // A6 takes in both other subtotals and must skip them: 10+5+7=22. Adding the 15 and the 7 once
  // more would give 44.
  const cells = { A1: 10, A2: 5, A3: '=SUBTOTAL(9,A1:A2)', A4: 7, A5: '=SUBTOTAL(9,A4:A4)', A6: '=SUBTOTAL(9,A1:A5)' }
  const { shown, set } = open(sheetWith('Costs', cells))
  expect([shown('A3'), shown('A6')]).toEqual(['15', '22'])
  set('A2', 6)
  expect(shown('A6')).toBe('23')
})

it('says so where cells refer to each other in a circle, and goes on once they do not', () => {
  // D1 stands outside the circle but reads from it, so it shows the same error. E1 is a circle of
  // one cell, by a range that contains itself.
  const { shown, set } = open(sheetWith('Circle', { A1: '=B1', B1: '=C1+1', C1: '=A1', D1: '=A1', E1: '=SUM(E1:E3)' }))
  expect(['A1', 'B1', 'D1', 'E1'].map((key) => shown(key))).toEqual(Array(4).fill('#CIRCLE!'))
  // A plain value in C1 breaks the circle: B1 is 1+1=2, and A1 and D1 take that over. The nodes
  // must leave their error state without a new `begin`.
  set('C1', 1)
  expect(['A1', 'B1', 'D1'].map((key) => shown(key))).toEqual(['2', '2', '2'])
})

it('works through long chains and thousands of sums', async () => {
  // Each cell in A is one more than the one above, so a recursive walk would be 9000 calls deep.
  // The sums in B overlap, and their ranges hold about 320,000 cells together.
  const cells: Cells = { A1: 1 }
  for (let row = 2; row <= 9000; row++) cells[`A${row}`] = `=A${row - 1}+1`
  for (let row = 1; row <= 800; row++) cells[`B${row}`] = `=SUM(A$1:A${row})`
  const { shown, set, settle } = open(sheetWith('Long', cells))
  set('A1', 2)
  // If the first work is still running, the write to A1 is kept back and followed afterwards.
  // `settle` ends only when that second round is done too. Then the cell in row n holds n+1, so
  // A9000 is 9001.
  await settle()
  expect([shown('A9000'), shown('B800')]).toEqual(['9001', String(800 + (800 * 801) / 2)])
})

// Some results hang on a rule: 1.005 rounds to 1.01 although its binary form lies slightly below,
// and -2.5 rounds away from zero to -3. 31 February runs on to 3 March. An empty cell read alone
// is 0, while TEXTJOIN leaves A4 out.
it.each([
  ['=VLOOKUP("Bowl",A1:B4,2,FALSE)', '14'],
  ['=INDEX(B1:B4,MATCH("Cup",A1:A4,0))', '5'],
  ['=XLOOKUP("Jug",A1:A4,B1:B4,"none")', 'none'],
  ['=SUMIF(A1:A4,"*l*",B1:B4)', '62'],
  ['=COUNTIFS(B1:B4,">5",A1:A4,"<>Plate")', '1'],
  ['=SUMPRODUCT((B1:B4>10)*B1:B4)', '62'],
  ['=IFERROR(1/0,"none")', 'none'],
  ['=ROUND(1.005,2)&" "&ROUND(-2.5,0)', '1.01 -3'],
  ['=TEXT(DATE(2026,2,31),"dd.mm.yyyy")', '03.03.2026'],
  ['=EOMONTH(DATE(2026,1,31),1)-DATE(2026,2,1)', '27'],
  ['=SUM(B:B)', '67'],
  ['=IF(B1>40,"dear","cheap")', 'dear'],
  ['=A9', '0'],
  ['=SUMM(B1)', '#NAME?'],
  ['="a"*2', '#VALUE!'],
  ['=TEXTJOIN(", ",TRUE,A1:A4)', 'Plate, Bowl, Cup'],
])('gives the result of %s', (formula, result) => {
  // The formula stands in column D, outside A and B, so that "SUM(B:B)" does not include itself.
  const { shown } = open(sheetWith('All', { A1: 'Plate', B1: 48, A2: 'Bowl', B2: 14, A3: 'Cup', B3: 5, D1: formula }))
  expect(shown('D1')).toBe(result)
})

// Texts and gaps within a range are passed over: VAR sees 10, 20 and 30 and gives 100, although A1
// is a word. The day numbers in C are the first of January, February and March 2026, so two of
// them are on or after 1 February.
it.each([
  ['SMALL(A1:A6,1)', '5'],
  ['VAR(A1:A4)', '100'],
  ['LCM(A1:A6)', '60'],
  ['RANK(A3,A1:A6)', '2'],
  ['ISNA(MATCH(7,A1:A6,0))', 'TRUE'],
  ['SUM(IF(B1:B4="Oslo",A1:A4))', '40'],
  ['0.1+0.2=0.3', 'TRUE'],
  ['(D1=TRUE)&COUNTIF(D1:D3,TRUE)', 'TRUE2'],
  ['VALUE("1,250.50")+VALUE("12%")', '1250.62'],
  ['COUNTIF(C1:C3,">=2026-02-01")', '2'],
  ['TEXT(C1,"ddd")&TEXT(-5,"0;(0)")', 'Thu(5)'],
])('works out %s as other programs do', async (formula, result) => {
  await loadOtherFunctions()
  const cells = {
    A1: 'Amount',
    A2: 10,
    A3: 20,
    A4: 30,
    A6: 5,
    B2: 'Oslo',
    B4: 'Oslo',
    C1: 46_023,
    C2: 46_054,
    C3: 46_082,
    D1: 1,
    D2: 'TRUE',
  }
  expect(open(sheetWith('Figures', { ...cells, E1: `=${formula}` })).shown('E1')).toBe(result)
})

// Each function decides how its arguments are taken. ROW(A1:A3) has to stay a list for LARGE,
// giving 5+4+3=12. SUMIF stretches A1 to the size of B1:B5 and adds 3+4=7. AND passes over a word
// in a cell but fails on one typed into the formula. The text "5" in G1 is skipped by SUM, yet "+"
// reads it as a number.
it.each([
  ['SUMPRODUCT(1/COUNTIF(B1:B5,B1:B5))', '3'],
  ['SUMPRODUCT(ISODD(A1:A5)*A1:A5)', '10'],
  ['SUMPRODUCT(TRUNC(A1:A5/2))', '5'],
  ['SUM(LARGE(A1:A5,ROW(A1:A3)))', '12'],
  ['SUMIF(B1:B5,"Oslo",A1)', '7'],
  ['AND(A1,B1)', 'TRUE'],
  ['AND("Oslo")', '#VALUE!'],
  ['MIN(A1,C1)&MAX(C1)&COUNT(A1,C1,"2")', '302'],
  ['ROW(A5)&COLUMN(B2)&ROW()&ROW(INDEX(A1:A5,3))', '5213'],
  ['SUMPRODUCT((YEAR(D1:D2)=2026)*A1:A2)', '1'],
  ['SUMPRODUCT((A1:A3)*(A1:C1=3))', '8'],
  ['SUMPRODUCT(A1,A1)', '9'],
  ['VAR(A1,C1,A2)&VARA(A1,C1:C2,A2)', '22'],
  ['SUBTOTAL(9,A1:A5)&SUBTOTAL(2,A1:C5)&SUBTOTAL(3,B1:C5)', '1455'],
  ['SUBTOTAL(109,A1:A2,A4:A5)', '10'],
  ['XLOOKUP("Oslo",B1:B5,A1:A5,"none",0,-1)&XLOOKUP("Oslo",B1:B5,A1:A5)', '43'],
  ['XLOOKUP("Be*x",B1:B5,A1:A5,"none",2)', 'none'],
  ['COUNTIF(D1:D2,"2025-08-31")&COUNTIF(D1:D2,"<>31.08.2025")&COUNTIF(D1:D2,">=2025-08-31")', '112'],
  ['WEEKDAY("2026-05-17",11)&WEEKDAY("2026-05-17",2)&WEEKDAY("2026-05-17")&WEEKDAY("2026-05-17",16)', '7712'],
  ['DATEDIF("2026-01-15","2027-03-10","md")&" "&DATEDIF("2026-01-15","2027-03-10","yd")', '23 54'],
  ['SUM(IF(B1:B5="Bergen",A1:A5))', '6'],
  ['INDEX(B1:B5,MATCH(1,(A1:A5>3)*(B1:B5<>"Oslo"),0))', 'Bergen'],
  ['IFERROR(VLOOKUP(C1,A1:B5,2,FALSE),"none")', 'none'],
  ['ROUND(ATAN2(1,2),4)&" "&ROUND(TDIST(2,10,2),4)&" "&ROUND(NORMSDIST(1),4)', '1.1071 0.0734 0.8413'],
  ['ROUND(TINV(0.05,10),4)&" "&ROUND(CHIDIST(3,2),4)&" "&ROUND(FDIST(2,3,10),4)', '2.2281 0.2231 0.178'],
  ['ROUND(NORM.S.DIST(1,TRUE),4)&" "&ROUND(POISSON(2,3,FALSE),4)', '0.8413 0.224'],
  ['"2024-03-15"+1-DATE(2024,3,15)&HOUR("12:30")&MINUTE("12:30")&DAY("14 May 2026")', '1123014'],
  ['DAY("2026-02-30")', '#VALUE!'],
  ['DAY("30 Feb 2026")', '#VALUE!'],
  ['SUM(G1:G2)&("1,250.50"+G1)', '01255.5'],
  ['"Total: "&(100.1+10.45)', 'Total: 110.55'],
])('takes a cell, a range and a list for what %s wants', async (formula, result) => {
  await loadOtherFunctions()
  const cells = { A1: 3, A2: 1, A3: 4, A4: 1, A5: 5, B1: 'Oslo', B2: 'Bergen', B3: 'Oslo', B4: 'Moss', B5: 'Bergen' }
  const { shown } = open(sheetWith('Places', { ...cells, D1: 45_900, D2: 46_100, G1: '5', F1: `=${formula}` }))
  expect(shown('F1')).toBe(result)
})

// In the conditions of DSUM, cells side by side must hold together and rows are alternatives.
// E1:F3 asks for "over 40 and ida", which fits nobody, or "O*", which fits Ola, so the sum is 450.
// TRIMMEAN drops an even number of values: 8*0.23=1.84 drops none, 9*0.23=2.07 drops the lowest
// and the highest.
it.each([
  ['DSUM(A1:C5,3,E1:E2)', '700'],
  ['DSUM(A1:C5,"Paid",E1:F3)&" "&DCOUNT(A1:C5,"Paid",F1:F3)', '450 2'],
  ['DGET(A1:C5,"name",F1:F2)&DMAX(A1:C5,2,E1:E2)', 'Ida52'],
  ['ROUND(INTERCEPT(I1:I5,J1:J5),4)&" "&ROUND(FTEST(H1:H5,G1:G5),4)', '0.0484 0.6483'],
  ['ROUND(TTEST(K1:K9,L1:L9,2,1),4)&" "&ROUND(TTEST(K1:K9,L1:L9,2,3),4)', '0.196 0.2023'],
  ['ROUND(TRIMMEAN(K1:K8,0.23),3)&" "&ROUND(TRIMMEAN(K1:K9,0.23),3)', '4.5 4.429'],
  ['ROUND(TBILLPRICE("2008-03-31","2008-06-01",0.09),2)', '98.45'],
  ['ROUND(TBILLYIELD(39538,39600,98.45),5)&" "&ROUND(TBILLEQ(39538,39600,0.0914),5)', '0.09142 0.09415'],
  ['LOOKUP(35,B1:C5)&" "&LOOKUP(2,1/(A1:A9<>""),B1:B9)', '250 52'],
  ['DATEVALUE("2024-03-01")&" "&DATEVALUE("1 March 2024")', '45352 45352'],
  ['DATEVALUE("2024-02-30")', '#VALUE!'],
  ['ROUND(POISSON.DIST(2,5,TRUE),6)&" "&ROUND(POISSON(2,5,FALSE),6)', '0.124652 0.084224'],
  ['ROUND(POISSON(1000000000,1000000000,TRUE),7)', '0.5000084'],
  ['CEILING(0.07,0.01)&" "&FLOOR(8.7,0.1)&" "&TRUNC(4.35,2)&" "&CEILING.MATH(-5.5,2,-1)', '0.07 8.7 4.35 -6'],
  ['ROUND(T.DIST(60,1,TRUE),6)&" "&COMBIN(200,2)&" "&CHIDIST(2000,10)', '0.994695 19900 0'],
  ['NETWORKDAYS.INTL(45292,45322,11)&" "&WORKDAY.INTL(45292,10,"0000001")', '27 45303'],
])('gives for %s what other programs give', async (formula, result) => {
  await loadOtherFunctions()
  // Written column by column, the first entry in row 1. The columns differ in length, and the
  // places after the last entry stay empty, as A6:A9 do for LOOKUP.
  const columns: { [column: string]: (string | number)[] } = {
    A: ['Name', 'Ida', 'Jon', 'Kari', 'Ola'],
    B: ['Age', 31, 38, 45, 52],
    C: ['Paid', 250, 450, 250, 450],
    E: ['Age', '>40'],
    F: ['Name', 'ida', 'O*'],
    G: [20, 28, 31, 38, 40],
    H: [6, 7, 9, 15, 21],
    I: [2, 3, 9, 1, 8],
    J: [6, 5, 11, 7, 5],
    K: [3, 4, 5, 8, 9, 1, 2, 4, 5],
    L: [6, 19, 3, 2, 14, 4, 5, 17, 1],
  }
  const cells = Object.entries(columns).flatMap(([column, values]) =>
    values.map((value, row) => [`${column}${row + 1}`, value]),
  )
  expect(open(sheetWith('Rare', { ...Object.fromEntries(cells), Z1: `=${formula}` })).shown('Z1')).toBe(result)
})

// Lists are worked out inside a formula and end in a single value. TRANSPOSE lays 3, 1, 4 beside
// 1, 10, 100, which gives 3+10+400=413. LEFT and LEN count an emoji as one character, although it
// takes two units in a JavaScript string.
it.each([
  ['SUM(FILTER(A1:A5,B1:B5="Oslo"))&" "&SUM({1,2;3,4}*2)&" "&SUM(A1:A5*2)', '7 20 28'],
  ['TEXTJOIN(" ",TRUE,SORT(UNIQUE(B1:B5)))&" "&TEXTJOIN("",TRUE,SORT(A1:A5,1,-1))', 'Bergen Moss Oslo 54311'],
  ['SUM(TRANSPOSE(A1:A3)*{1,10,100})&" "&SUM(SEQUENCE(3,2,0,5))', '413 75'],
  ['FILTER(A1:A5,B1:B5="Rome","none")', 'none'],
  ['LET(price,A1,share,10%,ROUND(price*(1+share),2))', '3.3'],
  ['LET(all,A1:A5,SUM(all)/COUNT(all))', '2.8'],
  ['XMATCH("Moss",B1:B5)&XMATCH(2,A1:A5,1)&XMATCH("Oslo",B1:B5,0,-1)', '413'],
  ['TEXTBEFORE("ida@oslo.no","@")&" "&TEXTAFTER("ida@oslo.no",".",-1)&" "&TEXTBEFORE("ida","@",1,0,1)', 'ida no ida'],
  ['ADDRESS(3,4)&ADDRESS(3,4,4)&ADDRESS(1,1,2,TRUE,"Plan B")', "$D$3D3'Plan B'!A$1"],
  ['SUM(OFFSET(A1,1,0,3,1))&" "&OFFSET(B2,-1,0)&" "&SUM(INDIRECT("A1:A"&2))&INDIRECT("Places!B4")', '6 Oslo 4Moss'],
  ['ERROR.TYPE(1/0)&TYPE(1/0)&ISLOGICAL(1/0)&AGGREGATE(9,6,A1:C1)&AGGREGATE(14,6,A1:A5,2)', '216FALSE34'],
  ['N(C2)&T(C2)&ISLOGICAL(C2)&ISTEXT(C2)&TYPE(C2)', '1TRUEFALSE4'],
  ['QUARTILE(A1:A5,0)&QUARTILE(A1:A5,4)&MODE(A1:A5)&RANK(4,A1:A5)&GCD(12,18,6.5)', '15126'],
  ['IFERROR(MODE(A1:A2),"none")&IFERROR(RANK(9,A1:A5),"none")&IFERROR(LOG(100,0),"none")', 'nonenonenone'],
  ['TIME(25,30,0)*24&IFERROR(TIME(0,-5,0),"none")&TIMEVALUE("9:30 PM")*24&CLEAN(123)', '1.5none21.5123'],
  ['DOLLAR(-5)&DEC2HEX(255)&LEFT("😀a",1)&LEN("😀a")', '-$5.00FF😀2'],
  ['YEARFRAC("2027-01-01","2026-07-01")&" "&DAYS360("2026-01-31","2026-03-31")', '0.5 60'],
  ['COUNTIF(B1:B5,">Bergen")&COUNTIF(C3:C4,"a~*")&IFERROR(VLOOKUP("x",A1:B5,2),"none")', '31none'],
])('knows the functions of everybody, as in %s', async (formula, result) => {
  await loadOtherFunctions()
  const cells = { A1: 3, A2: 1, A3: 4, A4: 1, A5: 5, B1: 'Oslo', B2: 'Bergen', B3: 'Oslo', B4: 'Moss', B5: 'Bergen' }
  // C1 holds an error for functions that inspect or skip errors, C2 a truth value, and C3 a real
  // asterisk, which "a~*" has to find without also matching "ab".
  const others = { C1: '=1/0', C2: '=A1>2', C3: 'a*', C4: 'ab', F1: `=${formula}` }
  expect(open(sheetWith('Places', { ...cells, ...others })).shown('F1')).toBe(result)
})

it('says so where a formula has several results, and lists keep their rows in each form', async () => {
  await loadOtherFunctions()
  // B5 to B8 stand below rows 1 and 2, so no single value of A1:A2 lies beside them. FILTER leaves
  // one result, the 3, and is therefore shown.
  const several = { A1: 3, A2: 1, B5: '=A1:A2*2', B6: '=SORT(A1:A2)', B7: '={1,2}', B8: '=FILTER(A1:A2,A1:A2>1)' }
  const { shown, workbook, first } = open(sheetWith('Lists', several))
  expect(['B5', 'B6', 'B7', 'B8'].map((key) => shown(key))).toEqual(['#VALUE!', '#VALUE!', '#VALUE!', '3'])
  // With a decimal comma ";" has two meanings: between arguments it is stored as ",", but within
  // braces it separates rows and stays. Columns within braces are typed with a backslash.
  const stored = toStoredFormula('=SUM({1,5\\2;3\\4};A1)', first, workbook, true)
  expect([stored, toShownFormula(stored, first, workbook, true)]).toEqual([
    '=SUM({1.5,2;3,4},A1)',
    '=SUM({1,5\\2;3\\4};A1)',
  ])
})

it('works out what OFFSET and INDIRECT find before them, wherever that stands', async () => {
  await loadOtherFunctions()
  // What OFFSET and INDIRECT lead to is known only while they are worked out, so B1 is reached
  // before B2 and B3 are ready. B3 is 2, B2 is 4 and B1 is 5. B1 names itself just as a starting
  // place, which is no circle; C1 does read itself.
  const cells = { A1: 1, B1: '=OFFSET(B1,1,0)+1', B2: '=INDIRECT("B"&3)*2', B3: '=A1+1', C1: '=SUM(INDIRECT("C1:C2"))' }
  const { shown, set } = open(sheetWith('Found', { ...cells, D1: '=B1', D2: '=INDIRECT("D3")', D3: '=INDIRECT("D2")' }))
  const all = () => ['B1', 'D1', 'C1', 'D2'].map((key) => shown(key))
  expect(all()).toEqual(['5', '5', '#CIRCLE!', '#CIRCLE!'])
  // No stored reference leads from B3 to B2, yet the change must get through: B3 is 5, B2 is 10,
  // B1 and D1 are 11.
  set('A1', 4)
  expect(all()).toEqual(['11', '11', '#CIRCLE!', '#CIRCLE!'])
})

// Here a typed number sets how many steps or cells a plain method would need. With a billion of
// them the page would stand still, so the functions have to give #NUM! instead.
it.each([
  'NEGBINOM.DIST(1E9,1E9,0.5,TRUE)',
  'BINOM.INV(1E9,0.5,0.9)',
  'BINOM.DIST.RANGE("1E9",0.5,0,A1)',
  'CRITBINOM(1E9,0.5,0.9)',
  'CHISQ.DIST.RT(A1,A1)',
  'CHIINV(0.5,A1)',
  'CUMIPMT(0.01,A1,1000,1,A1,0)',
  'DDB(1E9,1,A1,A1-1)',
  'MUNIT(A1)',
  'WORKDAY.INTL(45000,A1)',
  'NETWORKDAYS.INTL(1,9E7)',
  'BESSELJ(1,A1)',
  'BASE(7,2,A1)',
  'ROMAN(A1)',
  'EXPAND(A1,A1,A1)',
])('does not count to a number that somebody typed in %s', async (formula) => {
  await loadOtherFunctions()
  expect(open(sheetWith('Endless', { A1: 1e9, B1: `=${formula}` })).shown('B1')).toBe('#NUM!')
})

it('ends a text that doubles from cell to cell', () => {
  // Each cell joins the one above to itself. A3 holds the word 4 times; A41 would hold it 2^40
  // times, more than a string can take, so the text must end in an error on the way.
  const rows = Array.from({ length: 40 }, (_, row) => [`A${row + 2}`, `=A${row + 1}&A${row + 1}`])
  const { shown } = open(sheetWith('Echo', { A1: 'Cups', ...Object.fromEntries(rows) }))
  expect([shown('A3'), shown('A41')]).toEqual(['CupsCupsCupsCups', '#VALUE!'])
})

it('shows what lies beside it where a range stands for one value, and follows all that a sum takes in', () => {
  // C2 takes the value of its own row, 2*2=4, and C3 does so inside ABS, which wants one number.
  // D1 names only B1, but the range grows to B1:B3, so it adds 6 and the empty B3.
  const { shown, set } = open(
    sheetWith('Beside', {
      A1: 1,
      A2: 2,
      A3: 3,
      B1: 5,
      B2: 6,
      C2: '=A1:A3*2',
      C3: '=ABS(A1:A3)',
      D1: '=SUMIF(A1:A3,">1",B1)',
    }),
  )
  expect(['C2', 'C3', 'D1'].map((key) => shown(key))).toEqual(['4', '3', '6'])
  // B3 is not named in any formula. D1 has to be listed as a reader of the grown range, otherwise
  // it would stay at 6.
  set('B3', 10)
  expect(shown('D1')).toBe('16')
})

it('keeps the former results with their cells while a large workbook is worked out, whatever changes meanwhile', async () => {
  // However fast the machine is, a turn ends before all is done.
  let now = 0
  // Each look at the clock moves it on by 15 milliseconds, so the work is split into turns
  // regardless of the real speed.
  vi.spyOn(performance, 'now').mockImplementation(() => (now += 15))
  const rows = 9000
  // The stored value is the row index, which differs from what the formula gives: the last row
  // holds 8999, but (5+5)*2 is 20. That tells former results from new ones.
  const formulas = Array.from({ length: rows }, (_, row) => [
    `B${row + 1}`,
    { value: row, formula: `=(A${row + 1}+A$${rows})*$A$1` },
  ])
  const cells = { A1: { value: 2 }, [`A${rows}`]: { value: 5 }, ...Object.fromEntries(formulas) }
  const workbook = openStored(createWorkbook(), {
    sheets: [{ ...emptySheet('Large', 'large'), cells }],
    activeSheetId: '',
  })
  const sheet = workbook.order()[0]!
  const told: unknown[] = []
  // `calculation` is declared below. This works because the function is called only after that
  // line has run.
  const valueAt = (row: number) => calculation.valueAt(sheet, row, 1)
  const calculation = createCalculation(workbook, () => told.push(valueAt(rows)))
  const insertRow = () =>
    calculation.follow(
      workbook.write(sheet.rows.insert(1, 1).map(([id, place]): Write => ['rows', keyIn(sheet, id), place])),
    )
  calculation.begin()
  // `begin` came back before the work was done, so the stored value still stands and nobody has
  // been told of a result.
  expect([valueAt(rows - 1), told]).toEqual([rows - 1, []])
  // Results that were stored move with their cells, and so do those that were worked out here.
  insertRow()
  expect([1, 2, rows].map(valueAt)).toEqual([null, 1, rows - 1])
  // Arrives while work is running and must not be lost: it is followed once that work ends. The
  // last row then gives (5+5)*3=30, which is also what the listener saw last.
  calculation.follow(workbook.write([['cells', keyIn(sheet, 'A1'), { value: 3 }]]))
  await calculation.settle()
  expect([valueAt(rows), told.at(-1)]).toEqual([30, 30])
  insertRow()
  // Read before the new round has ended, so these are former results in their new places. The row
  // inserted first is now at index 2 and empty; the one below it had (0+5)*3=15.
  expect([2, 3, rows + 1].map(valueAt)).toEqual([null, 15, 30])
})

it('takes common functions by their names in other languages, none of which is a function here', async () => {
  const typed = '=suma(A1:A3)*HVIS(A1>3;1,5;0)&"SUMA("'
  // Names are translated whatever their case, the decimal comma and the separators change with
  // them, and "SUMA(" within quotes stays as it is.
  expect(toStoredFormula(typed, book.first, book.workbook, true)).toBe('=SUM(A1:A3)*IF(A1>3,1.5,0)&"SUMA("')
  await loadOtherFunctions()
  // Collects names that would hide a function known here, and names that lead to none. The other
  // functions have to be loaded first, or those that arrive with them would count as missing.
  const taken = [...namesElsewhere].filter(([other, name]) => findFunction(other) || !findFunction(name))
  expect(taken).toEqual([])
})
