import type { CellFormat, NumberLook } from './sheet'

const names = ['numberFormat', 'decimalPlaces', 'numberCode', 'currency', 'dateFormat'] as const

const unlessEmpty = <Format extends object>(format: Format): Format | undefined =>
  Object.keys(format).length > 0 ? format : undefined

/** What a look says of numbers. */
export function numbersOf(format: CellFormat | undefined): NumberLook | undefined {
  if (!format) return undefined
  const found: Record<string, unknown> = {}
  for (const name of names) if (format[name] !== undefined) found[name] = format[name]
  return unlessEmpty(found)
}

/** The letters, colours and edges of a look. */
export function withoutNumbers(format: CellFormat | undefined): CellFormat | undefined {
  if (!format) return undefined
  const {
    numberFormat: _,
    decimalPlaces: _1,
    numberCode: _2,
    currency: _3,
    dateFormat: _4,
    isFound: _5,
    ...rest
  } = format
  return unlessEmpty(rest)
}

/** Of a look that a formula had, what somebody chose. */
export const chosenPart = (format: CellFormat | undefined): CellFormat | undefined =>
  format?.isFound ? withoutNumbers(format) : format
