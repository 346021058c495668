/** How a file writes one and a half: 1.5 or 1,5. */
export type DecimalSign = '.' | ','

/** The parts of "1.250,50"; nothing where the signs stand as in no number. */
function readParts(text: string, decimal: DecimalSign): string | undefined {
  const plain = /^(-?)(\d+)(?:([.,])(\d+))?$/.exec(text)
  if (plain) {
    const [, sign = '', whole = '', point, rest = ''] = plain
    // 1,250 is one thousand where a point stands before the decimals.
    const isGroup = point !== undefined && point !== decimal && rest.length === 3 && /^[1-9]\d{0,2}$/.test(whole)
    return point === undefined ? sign + whole : isGroup ? sign + whole + rest : `${sign}${whole}.${rest}`
  }
  const short = /^(-?)[.,](\d+)$/.exec(text)
  if (short) return `${short[1]}0.${short[2]}`
  const grouped = /^(-?)([1-9]\d{0,2})(([.,'’\u00a0\u202f ])\d{3}(?:\4\d{3})*)(?:([.,])(\d+))?$/.exec(text)
  if (!grouped) return undefined
  const [, sign = '', first = '', groups = '', group, point, rest] = grouped
  // Telephone numbers have blanks between their digits, too.
  if (group === point || (group === ' ' && rest === undefined)) return undefined
  return sign + first + groups.replaceAll(/\D/g, '') + (rest === undefined ? '' : `.${rest}`)
}

/** A text as a number, unless something of it would be lost: the zeros of "00417", the last digits of an account number. */
function readNumber(text: string, decimal: DecimalSign): number | undefined {
  if (/^-?0\d/.test(text)) return undefined
  const written = readParts(text, decimal)
  if (written === undefined) return undefined
  const digits = written.replaceAll(/^-?0*\.?0*|\./g, '')
  return digits.length > 15 ? undefined : Number(written)
}

/** What a field or cell of a file becomes: a number, a text, or nothing. */
export function typedImportValue(
  raw: string | number | boolean | null | undefined,
  decimal: DecimalSign = '.',
): number | string | null {
  if (raw === null || raw === undefined || raw === '') return null
  if (typeof raw === 'number') return raw
  if (typeof raw === 'boolean') return Number(raw)
  const text = raw.trim()
  return text === '' ? null : (readNumber(text, decimal) ?? text)
}
