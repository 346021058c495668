import { plainDigits } from '~/packages/core/languages/plainDigits'

/** To ask for the sign takes a hundred times as long as to read a number, and lists hold thousands. */
const known = new Map<string, string>()

/** With its groups, its unit and some space; visitors may send anything. */
const longest = 100

function decimalSignOf(locale: string): string {
  const before = known.get(locale)
  if (before) return before
  const parts = new Intl.NumberFormat(locale).formatToParts(1.5)
  const sign = parts.find((part) => part.type === 'decimal')?.value === ',' ? ',' : '.'
  known.set(locale, sign)
  return sign
}

/** "1,250.5" by the signs given; groups must be whole, so that "1,5" is never taken for 15. */
function readForm(text: string, group: string, decimal: string): { whole: string; rest: string } | undefined {
  const form = new RegExp(`^(\\d+|[1-9]\\d{0,2}(?:[${group}\\s]\\d{2,3})*[${group}\\s]\\d{3})?(?:\\${decimal}(\\d*))?$`)
  const found = form.exec(text)
  const whole = found?.[1]?.replace(/\D/g, '') ?? ''
  const rest = found?.[2] ?? ''
  return found && whole + rest ? { whole, rest } : undefined
}

/**
 * Reads what people type or paste: "24,000", "1 250,50", "€1’250.50", "١٢٣", "１２３". Another country's form is taken where it
 * can mean only one thing. Undefined for what is no number or has more decimals than allowed.
 */
export function readNumber(text: string, locale: string, decimals = 10): number | undefined {
  if (text.length > longest) return undefined
  const decimal = decimalSignOf(locale)
  const plain = plainDigits(text)
    .replace(/[\p{Cf}\p{Sc}%°]/gu, '')
    .trim()
    .replace(/['’]/g, ' ')
    .replaceAll('٬', ',')
    .replaceAll('٫', '.')
    .replace(/^[−–]/, '-')
  const other = decimal === ',' ? '.' : ','
  const body = plain.replace(/^[-+]\s*/, '')
  const found = readForm(body, other, decimal) ?? readForm(body, decimal, other)
  if (!found || found.rest.length > decimals || (found.whole + found.rest).length > 15) return undefined
  const size = Number(`${found.whole || 0}.${found.rest || 0}`)
  return plain.startsWith('-') && size !== 0 ? -size : size
}
