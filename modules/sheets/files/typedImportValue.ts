import { readAmount } from '~/modules/sheets/formats/readAmount'
import type { DecimalMark } from '~/packages/core/amounts'

/** What a field or cell of a file becomes: a number, a text, or nothing. Its column may know more, see `columnReader`. */
export function typedImportValue(
  raw: string | number | boolean | null | undefined,
  decimal: DecimalMark = '.',
): number | string | null {
  if (raw === null || raw === undefined || raw === '') return null
  if (typeof raw === 'number') return raw
  if (typeof raw === 'boolean') return Number(raw)
  const text = raw.trim()
  return text === '' ? null : (readAmount(text, { locale: 'en', currency: 'USD', decimal })?.value ?? text)
}
