/*
 * Checks how values, typed text and format codes turn into one another, mostly as tables of input
 * and expected result. Several tests go both ways, because a cell that is opened for editing or
 * copied elsewhere must come back the same. Moments are serial numbers, in which one is a day and
 * the fraction is the time. They are built from UTC, so the time zone of the machine does not
 * shift them.
 */
import { expect, it } from 'vitest'
import type { CellFormat, NumberFormatKind } from '~/modules/sheets/model/sheet'
import { contrastTextColor } from './contrastTextColor'
import { formatDateValue, toSerial } from './dates'
import { formatValue } from './formatValue'
import { classifyNumberFormatCode, numberFormatCode, withDecimals } from './numberFormatCodes'
import { fromPortableCellStyle, toPortableCellStyle } from './portableCellStyle'
import { editedText, readTyped } from './readTyped'
import { writeByCode, writeText } from './writeByCode'

const english = { locale: 'en-GB', currency: 'EUR' }
const norwegian = { locale: 'nb-NO', currency: 'NOK' }
/**
 * 5 March 2024, 13:05: months count from zero in Date.UTC. Tests that need the day alone round
 * this down.
 */
const day = toSerial(Date.UTC(2024, 2, 5, 13, 5))

it.each([
  ['DD/MM/YYYY', '05/03/2024'],
  ['MMM D, YYYY', 'Mar 5, 2024'],
  ['hh:mm A', '01:05 PM'],
  ['HH:mm:ss', '13:05:00'],
])('writes a day as %s', (pattern, text) => expect(formatDateValue(day, pattern)).toBe(text))

// The order of the rules shows here: a code with both a year and AM/PM is a date, with AM/PM alone
// a time. A bare "0.00" fits no rule, so it is general and its places are not reported.
it.each<[string, ReturnType<typeof classifyNumberFormatCode>]>([
  ['0.00%', ['percent', 2]],
  ['$#,##0.00', ['currency', 2]],
  ['_($* #,##0.00_)', ['accounting', 2]],
  ['0.00E+00', ['scientific', 2]],
  ['h:mm AM/PM', ['time']],
  ['mm/dd/yy h:mm AM/PM', ['date']],
  ['# ?/?', ['fraction']],
  ['0.00', ['general']],
])('reads the code %s', (code, kind) => expect(classifyNumberFormatCode(code)).toEqual(kind))

it('brings every format out and back', () => {
  // Just the kinds whose code carries decimals. Three places differ from every default, so a lost
  // argument would show; zero checks the code without a point.
  for (const kind of ['number', 'currency', 'accounting', 'percent', 'scientific'] satisfies NumberFormatKind[])
    for (const places of [0, 3])
      expect(classifyNumberFormatCode(numberFormatCode(kind, places))).toEqual([kind, places])
  // The pattern has large D and Y, which fromPortableCellStyle takes as it stands instead of
  // asking formatOfCode.
  const format: CellFormat = {
    bold: true,
    bgColor: '#33483F',
    numberFormat: 'date',
    dateFormat: 'DD/MM/YYYY',
    wrap: 'wrap',
  }
  expect(fromPortableCellStyle(toPortableCellStyle(format))).toEqual(format)
})

it('reads what people type in their own form, and keeps what is no number', () => {
  const read = (text: string, customs = english) => {
    const { value, format } = readTyped(text, customs)
    return [value, format?.numberFormat]
  }
  expect(read('1,250.50')).toEqual([1250.5, 'number'])
  expect(read('1 250,50', norwegian)).toEqual([1250.5, 'number'])
  expect(read('62%')).toEqual([0.62, 'percent'])
  expect(read('€12.50')).toEqual([12.5, 'currency'])
  expect(read('5 March 2024')).toEqual([toSerial(Date.UTC(2024, 2, 5)), 'date'])
  expect(read('9:30 pm')).toEqual([21.5 / 24, 'time'])
  // These stay texts without a format. readAmount refuses "0150" for its leading zero and the
  // telephone number for its plus followed by nothing but digits and spaces.
  for (const text of ['0150', '+47 123 45 678', '3/4 inch', 'May', '12 plates'])
    expect(read(text)).toEqual([text, undefined])
  // In a cell that already shows percent, a bare 70 means 70%.
  expect(readTyped('70', english, { numberFormat: 'percent' }).value).toBe(0.7)
})

/**
 * Takes the month as people count it, so 5 is May.
 */
const dayOf = (year: number, month: number, date: number) => toSerial(Date.UTC(year, month - 1, date))

// Columns are locale, own currency, typed text, value and kind; no kind means that the text stays
// a text. The Thai year 2570 is 2027, as that calendar is 543 years ahead. "6/12" names no year
// and expects the current one. "27:15" is more than a day, 27.25 / 24. TOP is a currency code as
// well as a word, so beside an amount it counts only where people pay with it.
it.each<[string, string, string, number | string, NumberFormatKind | undefined]>([
  ['de-DE', 'EUR', '14.05.2026 09:30', dayOf(2026, 5, 14) + 9.5 / 24, 'date'],
  ['de-DE', 'EUR', '14. Mai 2026 um 09:30', dayOf(2026, 5, 14) + 9.5 / 24, 'date'],
  ['es-ES', 'EUR', '14 de mayo de 2026 a las 9:30', dayOf(2026, 5, 14) + 9.5 / 24, 'date'],
  ['en-AU', 'AUD', '12-May-26', dayOf(2026, 5, 12), 'date'],
  ['ja-JP', 'JPY', '2026/5/4', dayOf(2026, 5, 4), 'date'],
  ['ja-JP', 'JPY', '2026年5月4日', dayOf(2026, 5, 4), 'date'],
  ['ja-JP', 'JPY', '345円', 345, 'currency'],
  ['ko-KR', 'KRW', '2026. 5. 14.', dayOf(2026, 5, 14), 'date'],
  ['sr-RS', 'RSD', '14.5.2026.', dayOf(2026, 5, 14), 'date'],
  ['th-TH', 'THB', '15 มกราคม 2570', dayOf(2027, 1, 15), 'date'],
  ['ar-EG', 'EGP', '١٤/٥/٢٠٢٦', dayOf(2026, 5, 14), 'date'],
  ['en-GB', 'GBP', '6/12', dayOf(new Date().getFullYear(), 12, 6), 'date'],
  ['nb-NO', 'NOK', 'kr 250', 250, 'currency'],
  ['nb-NO', 'NOK', '250 kr', 250, 'currency'],
  ['de-CH', 'CHF', 'CHF 95.88', 95.88, 'currency'],
  ['pt-BR', 'BRL', 'R$ 9,74', 9.74, 'currency'],
  ['en-US', 'USD', '(1,250.00)', -1250, 'number'],
  ['en-US', 'USD', '2 1/2', 2.5, 'fraction'],
  ['en-US', 'USD', '27:15', 27.25 / 24, 'time'],
  ['en-US', 'USD', '5E3', '5E3', undefined],
  ['en-US', 'USD', 'TOP 10', 'TOP 10', undefined],
  ['nb-NO', 'NOK', 'K4', 'K4', undefined],
])('reads in %s with %s "%s", also after it was edited', (locale, currency, typed, value, kind) => {
  const customs = { locale, currency }
  const read = readTyped(typed, customs)
  // Nine digits leave room for rounding in fractions such as 9.5 / 24, yet the tolerance is far
  // below a second.
  expect([read.value, read.format?.numberFormat]).toEqual([
    typeof value === 'number' ? expect.closeTo(value, 9) : value,
    kind,
  ])
  // The second reading gets the format that the first one found, as a cell would have it, and must
  // give exactly the same value, without tolerance.
  expect(readTyped(editedText(read.value, read.format, customs), customs, read.format).value).toEqual(read.value)
})

it('offers each value for editing so that it is read as the same again', () => {
  // Both customs are tried because they differ in the decimal mark. The moment with seven seconds
  // fails if the text for editing leaves out seconds, and the last four rows must stay texts,
  // though some begin with a quote or an equals sign.
  for (const customs of [english, norwegian])
    for (const [value, format] of [
      [1234.5678, undefined],
      [0.1 + 0.2, undefined],
      [0.625, { numberFormat: 'percent' }],
      [Math.floor(day), { numberFormat: 'date' }],
      [toSerial(Date.UTC(2024, 2, 5, 13, 5, 7)), { numberFormat: 'date' }],
      ['0150', undefined],
      ["'quoted", undefined],
      ['=A1', { numberFormat: 'text' }],
      ['=no formula', undefined],
    ] satisfies [string | number, CellFormat | undefined][])
      expect(readTyped(editedText(value, format, customs), customs, format).value).toEqual(
        typeof value === 'number' ? expect.closeTo(value, 12) : value,
      )
})

it('shows numbers as their readers write them', () => {
  expect(formatValue(0.1 + 0.2, undefined, english)).toBe('0.3')
  expect(formatValue(1250.5, { numberFormat: 'currency' }, english)).toBe('€1,250.50')
  // Norwegian groups are parted by a no-break space, which looks like a usual one when the test
  // fails.
  expect(formatValue(1250.5, { numberFormat: 'number' }, norwegian)).toBe('1\u00a0250,50')
  expect(formatValue(2.75, { numberFormat: 'fraction' }, english)).toBe('2 3/4')
  expect(['#FFFF00', '#0000FF', '#777777'].map(contrastTextColor)).toEqual(['#000000', '#FFFFFF', '#000000'])
})

// All rows write 1234.5. As a day, serial 1234 is 18 May 1903. A comma at the end divides by a
// thousand, which leaves 1. In "##0.0E+0" the power moves in steps of three. An escaped dot is a
// mere word, so "0000\.00" spreads 1235 over six places: 0012.35.
it.each([
  ['#,##0.00', '1,234.50'],
  ['# ##0,00', '1\u00a0234,50'],
  ['0,0', '1234,5'],
  ['0;(0)', '1235'],
  ['dd.mm.åååå', '18.05.1903'],
  ['0 "år"', '1235 år'],
  ['#,##0,', '1'],
  ['0.00E+00', '1.23E+03'],
  ['##0.0E+0', '1.2E+3'],
  ['# ?/?', '1234 1/2'],
  ['0000\\.00', '0012.35'],
  ['[>1000]"many";[<0]"none";0', 'many'],
])('writes a number by the code %s', (code, text) => expect(writeText(1234.5, code)).toBe(text))

// Brackets around hours or minutes let them run on: 1.5 days are 36 hours. What rounds to zero
// loses its minus, and 1.005 rounds up although the machine holds slightly less. A fixed
// denominator is not reduced, so 2.25 stays 2 2/8.
it.each([
  [155, '0000', '0155'],
  [1.5, '[h]:mm', '36:00'],
  [-1 / 48, '[h]:mm', '-0:30'],
  [0.520845, 'hh:mm:ss', '12:30:01'],
  [90.5 / 86_400, '[mm]:ss.0', '01:30.5'],
  [0, '0;(0);"-"', '-'],
  [-0.4, '0', '0'],
  [1.005, '0.00', '1.01'],
  [2.25, '# ?/8', '2 2/8'],
])('writes %d by the code %s', (value, code, text) => expect(writeByCode(value, code)).toBe(text))

it('gives one decimal more or less, and leaves words, days and powers alone', () => {
  // Both parts change, while the zero inside the quotation marks stays.
  expect(withDecimals('#,##0 "kg 0";[Red]-#,##0 "kg 0"', 1)).toBe('#,##0.0 "kg 0";[Red]-#,##0.0 "kg 0"')
  expect([withDecimals('0.0E+00', -1), withDecimals('mm:ss.0', 1)]).toEqual(['0E+00', 'mm:ss.0'])
})
