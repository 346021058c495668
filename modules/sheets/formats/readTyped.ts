import { plainDigits } from '~/packages/core/languages/plainDigits'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import { formatDateValue } from './dates'
import { timePatternOf, usualDateFormat } from './customs'
import type { Customs } from './formatValue'
import { type Reading, readValue } from './readValue'

type Typed = { value: string | number | null; format?: Reading['format'] }

/** Shown by a code such as "[mm]:ss", and typed with all that it has. */
const isCodedTime = (format: CellFormat | undefined) =>
  format?.numberFormat === 'time' && format.numberCode !== undefined

/** What somebody has typed into a cell: a number, a day, a time, or a text. */
export function readTyped(typed: string, customs: Customs, format?: CellFormat): Typed {
  if (format?.numberFormat === 'text') return { value: typed === '' ? null : typed }
  const text = typed.trim()
  if (text === '') return { value: typed === '' ? null : typed }
  // As in other programs, what follows is a text whatever it looks like.
  if (text.startsWith("'")) return { value: typed.trimStart().slice(1) }
  // Where numbers are shown with all their zeros, they are typed so, too.
  if (format?.numberCode && /^0\d+$/.test(text)) return { value: Number(text) }
  const [whole, part, of] = /^(\d{1,3})\/(\d{1,3})$/.exec(text) ?? []
  if (whole && format?.numberFormat === 'fraction' && Number(of) > 0) return { value: Number(part) / Number(of) }
  const found = readValue(text, customs)
  // Among shares "62" is one, too.
  if (found && !found.format && format?.numberFormat === 'percent')
    return { value: Number((found.value / 100).toPrecision(15)) }
  return found ?? { value: typed }
}

/** Half a second, which no clock shows. */
const unseen = 0.5 / 86_400

function writtenMoment(value: number, format: CellFormat, locale: string): string {
  const hasSeconds = Math.round(value * 86_400) % 60 !== 0
  const clock = hasSeconds ? timePatternOf(locale).replace('mm', 'mm:ss') : timePatternOf(locale)
  if (format.numberFormat === 'date')
    return formatDateValue(value, usualDateFormat(locale) + (value % 1 ? ` ${clock}` : ''), locale)
  const isCounted = isCodedTime(format) || format.dateFormat?.startsWith('[h]') || value >= 1 || value < 0
  return formatDateValue(
    value,
    isCounted ? (hasSeconds || isCodedTime(format) ? '[h]:mm:ss' : '[h]:mm') : clock,
    locale,
  )
}

/** A value as it is edited: all of its digits, in the person's own form, so that it is read as the same again. */
export function editedText(value: string | number | null, format: CellFormat | undefined, customs: Customs): string {
  if (value === null) return ''
  if (typeof value === 'string') {
    if (format?.numberFormat === 'text') return value
    // It would be read as something else.
    return !value.startsWith('=') && readTyped(value, customs, format).value === value ? value : `'${value}`
  }
  const { locale } = customs
  const write = (number: number) =>
    number.toLocaleString(locale, { useGrouping: false, maximumSignificantDigits: 15, maximumFractionDigits: 15 })
  if (format?.numberFormat === 'date' || format?.numberFormat === 'time') {
    const written = writtenMoment(value, format, locale)
    const again = readTyped(written, customs, format).value
    if (typeof again === 'number' && Math.abs(again - value) <= unseen) return written
  }
  if (format?.numberFormat === 'percent') return `${write(Number((value * 100).toPrecision(15)))}%`
  // With more digits than a number has it would be a text.
  const digits = write(value)
  return (plainDigits(digits).match(/\d/g)?.length ?? 0) > 15
    ? value
        .toExponential()
        .replace(/e([+-])(\d)$/, 'E$10$2')
        .replace('e', 'E')
    : digits
}
