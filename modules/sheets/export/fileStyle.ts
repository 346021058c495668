/*
 * Translates a cell format of the app into the style object of the xlsx writer. Font, fill,
 * alignment and borders are gathered in fileStyle, while codeOf builds the number format that
 * other programs read. Parts that the format does not set are left out, so the defaults of those
 * programs hold there. The result depends on the arguments alone, which lets fileSheet keep and
 * share it.
 */
import type { CellStyle } from 'hucre/xlsx'
import { contrastTextColor } from '~/modules/sheets/formats/contrastTextColor'
import { toPortableCellStyle } from '~/modules/sheets/formats/portableCellStyle'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import { coinDigits } from '~/packages/core/coins'

const pointsOfPixel = 0.75
/**
 * A colour like #c0392b becomes C0392B.
 */
const colorOf = (color: string | undefined) => (color ? { rgb: color.slice(1).toUpperCase() } : undefined)

/** "DD.MM.YYYY HH:mm" in the small letters of other programs, where months and minutes look the same and words are quoted. */
const dayCode = (pattern: string) =>
  pattern.replaceAll(/(\[[hms]+\]|YYYY|YY|M{1,4}|D{1,4}|HH?|hh?|mm|ss|A)|\p{L}+/gu, (part, sign?: string) =>
    sign ? (sign === 'A' ? 'AM/PM' : sign.toLowerCase()) : `"${part}"`,
  )

/** Crowns and dollars name their language, too, as they look alike in several countries. */
const signs: { [currency: string]: string | undefined } = {
  EUR: '€',
  GBP: '£',
  USD: '$-409',
  NOK: 'kr-414',
  SEK: 'kr-41D',
  DKK: 'kr.-406',
}

/**
 * Gives an empty string where no number format is to be written. An explicit numberCode wins over
 * all else.
 */
function codeOf(format: CellFormat, currency: string): string {
  const { numberFormat = 'general', decimalPlaces, dateFormat = 'DD/MM/YYYY' } = format
  if (format.numberCode) return format.numberCode
  // A time without a pattern goes on to toPortableCellStyle. DD.MM.YYYY becomes dd.mm.yyyy, and
  // HH:mm A becomes hh:mm AM/PM.
  if (numberFormat === 'date' || (numberFormat === 'time' && format.dateFormat)) return dayCode(dateFormat)
  // Two decimal places give 0.00.
  if (numberFormat === 'general') return decimalPlaces === undefined ? '' : (0).toFixed(decimalPlaces)
  if (numberFormat !== 'currency' && numberFormat !== 'accounting')
    return toPortableCellStyle(format).numberFormat ?? ''
  const own = format.currency ?? currency
  // This code has $ where the currency goes. Missing decimal places are filled in first, so BHD
  // gets three.
  const { numberFormat: code = '' } = toPortableCellStyle({
    ...format,
    decimalPlaces: decimalPlaces ?? coinDigits(own),
  })
  // Written by a function, as "$$" would be read as a single one.
  const sign = signs[own] ?? own
  return code.replaceAll('$', () => `[$${sign}]${/^\p{L}/u.test(sign) ? ' ' : ''}`)
}

const lines = { thin: 'thin', thick: 'medium', dashed: 'dashed', double: 'double' } as const

/** The look of a cell as files name it. */
export function fileStyle(format: CellFormat, currency: string): CellStyle {
  const { bold, italic, underline, strikethrough, fontSize, fontFamily, textColor, bgColor, align } = format
  const { verticalAlign, wrap, borderTop, borderBottom, borderLeft, borderRight, borderStyle = 'thin' } = format
  // The four sides share one line, black unless the format names a colour.
  const side = { style: lines[borderStyle], color: colorOf(format.borderColor) ?? { rgb: '000000' } }
  const numFmt = codeOf(format, currency)
  // On a dark fill the grid writes in white by itself.
  const ink = textColor ?? (bgColor && contrastTextColor(bgColor) === '#FFFFFF' ? '#FFFFFF' : undefined)
  // Sizes are pixels in the app and points in files, so 16 becomes 12.
  const font = {
    ...(bold && { bold }),
    ...(italic && { italic }),
    ...(underline && { underline }),
    ...(strikethrough && { strikethrough }),
    ...(fontSize && { size: fontSize * pointsOfPixel }),
    ...(fontFamily && { name: fontFamily }),
    ...(ink && { color: colorOf(ink) }),
  }
  return {
    ...(Object.keys(font).length > 0 && { font }),
    ...(bgColor && { fill: { type: 'pattern', pattern: 'solid', fgColor: colorOf(bgColor) } }),
    ...((align || verticalAlign || wrap === 'wrap') && {
      alignment: {
        ...(align && { horizontal: align }),
        ...(verticalAlign && { vertical: verticalAlign === 'middle' ? 'center' : verticalAlign }),
        ...(wrap === 'wrap' && { wrapText: true }),
      },
    }),
    ...((borderTop || borderBottom || borderLeft || borderRight) && {
      border: {
        ...(borderTop && { top: side }),
        ...(borderBottom && { bottom: side }),
        ...(borderLeft && { left: side }),
        ...(borderRight && { right: side }),
      },
    }),
    ...(numFmt && { numFmt }),
  }
}
