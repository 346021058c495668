const whole = new Set('BIF CLP DJF GNF ISK JPY KMF KRW PYG RWF UGX VND VUV XAF XOF XPF'.split(' '))
const inThousandths = new Set('BHD IQD JOD KWD LYD OMR TND'.split(' '))

/** How many decimals the coins of a currency have. Browsers differ in this; `coin_digits` in the database must not. */
export const coinDigits = (currency: string): number => (whole.has(currency) ? 0 : inThousandths.has(currency) ? 3 : 2)

/** Money as a formatter writes it, with all its coins. */
export function inCoins(currency: string) {
  const digits = coinDigits(currency)
  return { style: 'currency', currency, minimumFractionDigits: digits, maximumFractionDigits: digits } as const
}
