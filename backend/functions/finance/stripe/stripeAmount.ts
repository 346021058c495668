const whole = 'BIF CLP DJF GNF JPY KMF KRW MGA PYG RWF VND VUV XAF XOF XPF'.split(' ')
const inThousandths = 'BHD JOD KWD OMR TND'.split(' ')

/** An amount as Stripe counts it: 120.50 euros are 12050, 5,000 yen are 5000, and 1.234 dinars are 1230. */
export function stripeAmount(amount: number, currency: string): number {
  const code = currency.toUpperCase()
  if (whole.includes(code)) return Math.round(amount)
  if (inThousandths.includes(code)) return Math.round(amount * 100) * 10
  return Math.round(amount * 100)
}

/** The other way round. */
export function amountOf(counted: number, currency: string): number {
  const code = currency.toUpperCase()
  return counted / (whole.includes(code) ? 1 : inThousandths.includes(code) ? 1000 : 100)
}
