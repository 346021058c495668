const whole = new Set('BIF CLP DJF GNF ISK JPY KMF KRW PYG RWF UGX VND VUV XAF XOF XPF'.split(' '))
const inThousandths = new Set('BHD IQD JOD KWD LYD OMR TND'.split(' '))

/** How many decimals the coins of a currency have. Browsers differ in this; `coin_digits` in the database must not. */
export const coinDigits = (currency: string): number => (whole.has(currency) ? 0 : inThousandths.has(currency) ? 3 : 2)

/** To the smallest coin, half a coin away from zero. What binary numbers lose on the way is not carried along. */
export function toCoins(amount: number, currency: string): number {
  const digits = coinDigits(currency)
  const coins = Number((Math.abs(amount) * 10 ** digits).toPrecision(14))
  return (Math.sign(amount) * Math.round(coins)) / 10 ** digits
}

/** Money for files that other programs read: "12.500", with all its coins and a point. */
export const plainCoins = (amount: number, currency: string): string =>
  toCoins(amount, currency).toFixed(coinDigits(currency))

/** Money as a formatter writes it, with all its coins. */
export function inCoins(currency: string) {
  const digits = coinDigits(currency)
  return { style: 'currency', currency, minimumFractionDigits: digits, maximumFractionDigits: digits } as const
}

/**
 * Money as a formatter wrote it. Where that is read from the right, "US$" would fall apart: marks that nobody sees keep it whole, on its
 * side of the amount.
 */
export const keepSign = (money: string): string =>
  money.startsWith('\u200f') ? money.replace(/\u200f?([A-Z]{1,4}\p{Sc})$/u, '\u200f$1\u200e') : money

/** A locale's plain format for money, and the signs between its digits. */
function moneyForm(locale: string, digits: number) {
  const money = new Intl.NumberFormat(locale, { style: 'currency', currency: 'EUR' }).formatToParts(1234567.5)
  const signOf = (type: string) => money.find((part) => part.type === type)?.value
  const format = new Intl.NumberFormat(locale, { minimumFractionDigits: digits, maximumFractionDigits: digits })
  return { format, group: signOf('group'), decimal: signOf('decimal') }
}

const forms = new Map<string, ReturnType<typeof moneyForm>>()

/**
 * "128,000.00": where the currency stands elsewhere, as in the head of a column. Austria separates the thousands of money by a point and
 * those of other numbers by a space: it is written as beside its currency.
 */
export function writeCoins(amount: number, currency: string, locale: string): string {
  const digits = coinDigits(currency)
  const key = `${locale} ${digits}`
  const form = forms.get(key) ?? moneyForm(locale, digits)
  forms.set(key, form)
  const signs: Partial<Record<Intl.NumberFormatPartTypes, string>> = { group: form.group, decimal: form.decimal }
  const parts = form.format.formatToParts(amount)
  return parts.map(({ type, value }) => signs[type] ?? value).join('')
}
