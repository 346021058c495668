/** An amount as it is known: what is less than a cent still says how much it is. */
export function writeCost(amount: number, currency: string, locale: string): string {
  const digits = amount > 0 && amount < 0.01 ? { maximumSignificantDigits: 2 } : {}
  return new Intl.NumberFormat(locale, { style: 'currency', currency: currency.toUpperCase(), ...digits }).format(
    amount,
  )
}
