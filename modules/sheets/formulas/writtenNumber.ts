import { hasDecimalComma } from '~/modules/sheets/formats/customs'
import type { Customs } from '~/modules/sheets/formats/formatValue'
import { readValue } from '~/modules/sheets/formats/readValue'

let region: Customs = { locale: 'en', currency: 'USD' }

/** By whose customs the formulas read texts that are worked out next: by those of their workbook, whoever opens it. */
export function readTextsBy(customs: Customs): void {
  region = customs
}

/** With the sign before the decimals that the workbook's people write, so that it is read as the same again. */
export const withOwnMark = (digits: string): string =>
  hasDecimalComma(region.locale) ? digits.replace('.', ',') : digits

/** A text that is a number to people: "1,250.50", "12,5", "12 %", "14/05/2026" or "12:30". Nothing for 30 February. */
export function writtenNumber(text: string): number | undefined {
  const plain = text.trim()
  if (!/\d/.test(plain) && !/\p{Nd}/u.test(plain)) return undefined
  const found = readValue(plain, region)
  if (found) return found.value
  // Here also "00417" and "1e5" are some.
  return /^[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?$/i.test(plain) ? Number(plain) : undefined
}
