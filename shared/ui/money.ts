import { coinDigits, inCoins, keepSign } from '~/packages/core/coins'

type Zeros = 'auto' | 'stripIfInteger'

const formats = new Map<string, Intl.NumberFormat>()

function write(amount: number, currency: string, locale: string, trailingZeroDisplay: Zeros): string {
  const key = `${locale} ${currency} ${trailingZeroDisplay}`
  try {
    // Making a format takes as long as writing many amounts with it.
    const known = formats.get(key) ?? new Intl.NumberFormat(locale, { ...inCoins(currency), trailingZeroDisplay })
    formats.set(key, known)
    return keepSign(known.format(amount))
  } catch {
    // A currency from an import may be no code at all.
    return `${amount.toLocaleString(locale)} ${currency}`
  }
}

/** "€128,000", or "€12.50" where there are cents. Thousandths stay, as "BHD 25" is read as an amount that somebody has cut off. */
export const writeMoney = (amount: number, currency: string | null | undefined, locale: string): string =>
  write(amount, currency || 'EUR', locale, currency && coinDigits(currency) === 3 ? 'auto' : 'stripIfInteger')

/** "€128,000.00": with all its coins, as in the books. */
export const writeExactly = (amount: number, currency: string, locale: string): string =>
  write(amount, currency, locale, 'auto')
