/** "€128,000", or "€12.50" where there are cents. */
export function writeMoney(amount: number, currency: string | null | undefined, locale: string): string {
  const money = { style: 'currency', currency: currency || 'EUR', trailingZeroDisplay: 'stripIfInteger' } as const
  try {
    return new Intl.NumberFormat(locale, money).format(amount)
  } catch {
    // A currency from an import may be no code at all.
    return `${amount.toLocaleString(locale)} ${currency}`
  }
}
