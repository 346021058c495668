/**
 * Tells how a language writes times, decimals and dates by asking Intl and looking at the result.
 * Answers are kept for each locale, so the formatters are built only the first time.
 */
const customs = new Map<string, { isTwelveHours: boolean; hasDecimalComma: boolean }>()

function customsOf(locale: string) {
  const known = customs.get(locale) ?? {
    isTwelveHours: new Intl.DateTimeFormat(locale, { hour: 'numeric' }).resolvedOptions().hour12 === true,
    hasDecimalComma: new Intl.NumberFormat(locale).format(1.5).includes(','),
  }
  customs.set(locale, known)
  return known
}

/** Whether people write 1,5 for one and a half. Formulas then have semicolons between their parts. */
export const hasDecimalComma = (locale: string): boolean => customsOf(locale).hasDecimalComma

export const timePatternOf = (locale: string): string => (customsOf(locale).isTwelveHours ? 'h:mm A' : 'HH:mm')

const dateFormats = new Map<string, string>()

/** "DD.MM.YYYY", as dates are written in a language. */
export function usualDateFormat(locale: string): string {
  const known = dateFormats.get(locale)
  if (known) return known
  const parts = new Intl.DateTimeFormat(locale, { day: '2-digit', month: '2-digit', year: 'numeric' }).formatToParts()
  const tokens: { [type: string]: string } = { day: 'DD', month: 'MM', year: 'YYYY' }
  // What is no day, month or year is a separator and stays, without invisible marks such as those
  // for writing direction. For "de" this gives DD.MM.YYYY.
  const format = parts.map(({ type, value }) => tokens[type] ?? value.replaceAll(/\p{Cf}/gu, '')).join('')
  dateFormats.set(locale, format)
  return format
}
