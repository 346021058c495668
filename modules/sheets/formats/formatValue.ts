/*
 * Turns a cell's value into the text shown for it. Values that are not numbers leave first, then a
 * format with its own code goes to writeByCode, and only after that does the kind choose a writer.
 * The writers share one cache of Intl formats. formatOfCode compares this output with that of
 * writeByCode to decide whether a code must be kept, so a change here also changes what is stored
 * for codes.
 */
import { coinDigits } from '~/packages/core/coins'
import { FormulaError } from '~/modules/sheets/formulas/errors'
import { toText, type Value } from '~/modules/sheets/formulas/values'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import { timePatternOf } from './customs'
import { formatDateValue } from './dates'
import { usualPlaces } from './numberFormatCodes'
import { writeByCode } from './writeByCode'

/** How the person writes numbers, and the currency where a cell names none. */
export type Customs = { locale: string; currency: string }

const formats = new Map<string, Intl.NumberFormat>()

/** Making a format takes as long as writing many numbers with it. */
function formatOf(locale: string, options: Intl.NumberFormatOptions): Intl.NumberFormat {
  // Only the values of the options enter the key, not their names: plain numbers give "false,11",
  // two decimals give "2,2". A new set of options must not have the same values in the same order
  // as one with another meaning.
  const key = `${locale} ${Object.values(options).join()}`
  const format = formats.get(key) ?? new Intl.NumberFormat(locale, options)
  formats.set(key, format)
  return format
}

/** With so many digits a sum of decimals has no traces of how machines count: 0.1 + 0.2 is 0.3. */
const digits = 11

function writePlain(number: number, locale: string): string {
  const size = Math.abs(number)
  // Zero is smaller than 1e-9 too, and would otherwise be written as a power.
  if (size !== 0 && (size >= 1e15 || size < 1e-9)) return writeScientific(number, 5, locale)
  // Eleven digits would turn 123456789012 into 123456789010, so large numbers get 15.
  return formatOf(locale, { useGrouping: false, maximumSignificantDigits: size >= 1e10 ? 15 : digits }).format(number)
}

function writeScientific(number: number, places: number, locale: string): string {
  // Rounding comes before the split, so that 9.999 with two places is 1.00E+01 and not 10.00E+00.
  const [digit = '', power = '0'] = number.toExponential(places).split('e')
  const written = formatOf(locale, { minimumFractionDigits: places, maximumFractionDigits: places })
  const size = power.replace(/[+-]/, '').padStart(2, '0')
  return `${written.format(Number(digit))}E${power.startsWith('-') ? '-' : '+'}${size}`
}

/** A cell as people read it. */
export function formatValue(value: Value, format: CellFormat | undefined, { locale, currency }: Customs): string {
  if (typeof value !== 'number') return value instanceof FormulaError ? value.code : toText(value)
  if (format?.numberCode) return writeByCode(value, format.numberCode, locale)
  const kind = format?.numberFormat ?? 'general'
  const places = format?.decimalPlaces ?? usualPlaces[kind] ?? 0
  const decimals = { minimumFractionDigits: places, maximumFractionDigits: places }
  switch (kind) {
    case 'currency':
    case 'accounting': {
      const own = format?.currency ?? currency
      // The two places of usualPlaces do not count for money: without a choice the currency itself
      // decides.
      const exact = format?.decimalPlaces ?? coinDigits(own)
      const coins = { minimumFractionDigits: exact, maximumFractionDigits: exact }
      const currencySign = kind === 'accounting' ? 'accounting' : 'standard'
      return formatOf(locale, { style: 'currency', currency: own, currencySign, ...coins }).format(value)
    }
    case 'number':
      return formatOf(locale, decimals).format(value)
    case 'percent':
      // The percent style multiplies by 100 itself: 0.62 is written as 62%.
      return formatOf(locale, { style: 'percent', ...decimals }).format(value)
    case 'scientific':
      return writeScientific(value, places, locale)
    case 'date':
      return formatDateValue(value, format?.dateFormat ?? 'DD/MM/YYYY', locale)
    case 'time':
      return formatDateValue(value, format?.dateFormat ?? timePatternOf(locale), locale)
    case 'fraction':
      return writeByCode(value, '# ?/?')
    default:
      // Chosen decimals are kept to exactly, still without grouping: 1234.5 with two places is
      // 1234.50 in English.
      if (format?.decimalPlaces !== undefined && kind === 'general')
        return formatOf(locale, { useGrouping: false, ...decimals }).format(value)
      return writePlain(value, locale)
  }
}
