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

/** "128,000.00": where the currency stands elsewhere, as in the head of a column. */
export function writeCoins(amount: number, currency: string, locale: string): string {
  const digits = coinDigits(currency)
  return amount.toLocaleString(locale, { minimumFractionDigits: digits, maximumFractionDigits: digits })
}
