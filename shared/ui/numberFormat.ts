const known = new Map<string, Intl.NumberFormat>()

/** Numbers with at most and at least so many decimals. Making a format takes as long as writing many numbers with it. */
export function numberFormat(locale: string, most: number, least = 0): Intl.NumberFormat {
  const key = `${locale} ${most} ${least}`
  const decimals = { maximumFractionDigits: most, minimumFractionDigits: least }
  const format = known.get(key) ?? new Intl.NumberFormat(locale, decimals)
  known.set(key, format)
  return format
}
