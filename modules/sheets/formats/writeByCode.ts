import { toText, type Value } from '~/modules/sheets/formulas/values'
import { formatDateValue } from './dates'
import { classifyNumberFormatCode, datePatternOf } from './numberFormatCodes'

const plain = (part: string) => part.replaceAll(/["\\]/g, '')

/** A value by a code such as "0.00" or "dd.mm.yyyy", as the function TEXT writes it. */
export function writeByCode(value: Value, code: string): string {
  if (typeof value !== 'number' || /^general$/i.test(code)) return toText(value)
  // "0.00;(0.00);-" has a part of its own for what is below nought, and for nought.
  const [positive = '', negative, nought] = code.split(';')
  const own = value < 0 ? negative : value === 0 ? nought : undefined
  if (own !== undefined) return own && writeByCode(Math.abs(value), own)
  return writeByPart(value, positive)
}

/** "# ##0,00" is the code where people write 1 250,50. */
const isWithComma = (code: string) =>
  (!code.includes('.') && /[0#],(?:[0#]{1,2}|[0#]{4,})(?![0#])/.test(code)) || /[0#][ \u00a0][0#]{3}/.test(code)

function writeByPart(value: number, wanted: string): string {
  if (isWithComma(wanted)) {
    const code = wanted.replaceAll(/(?<=[0#]),(?=[0#])/g, '.').replaceAll(/(?<=[0#])[ \u00a0](?=[0#]{3})/g, ',')
    return writeByPart(value, code).replaceAll(/(?<=\d)[.,](?=\d)/g, (sign) => (sign === '.' ? ',' : '\u00a0'))
  }
  // Norwegian years are written with this letter, and so are words in quotation marks: 0 "år".
  const code = wanted.replaceAll(/"[^"]*"|å/gi, (part) => (part.startsWith('"') ? part : 'y'))
  if (/[dyhs]|m{2,}/i.test(code.replaceAll(/"[^"]*"/g, '')) && !/[0#]/.test(code))
    return formatDateValue(value, datePatternOf(code))
  const [kind] = classifyNumberFormatCode(code)
  const [, before = '', digits = '', after = ''] = /^([^0#]*)([0#,.]+)(.*)$/.exec(code) ?? []
  if (!digits) return plain(code) || toText(value)
  const [whole = '', decimals = ''] = digits.split('.')
  const written = Math.abs(kind === 'percent' ? value * 100 : value).toLocaleString('en', {
    minimumIntegerDigits: Math.max(1, whole.replaceAll(/[^0]/g, '').length),
    minimumFractionDigits: decimals.replaceAll(/[^0]/g, '').length,
    maximumFractionDigits: decimals.length,
    useGrouping: whole.includes(','),
  })
  return `${value < 0 ? '-' : ''}${plain(before)}${written}${plain(after)}`
}
