const whole = 'BIF CLP DJF GNF JPY KMF KRW MGA PYG RWF VND VUV XAF XOF XPF'.split(' ')
const inThousandths = 'BHD JOD KWD OMR TND'.split(' ')

/** What Stripe counts for one euro, yen or dinar. */
function unitOf(currency: string): number {
  const code = currency.toUpperCase()
  return whole.includes(code) ? 1 : inThousandths.includes(code) ? 1000 : 100
}

/** The smallest amount that Stripe can ask for: a cent, a yen, a hundredth of a dinar. */
export const smallestAmount = (currency: string): number => (unitOf(currency) === 1 ? 1 : 0.01)

/** An amount as Stripe counts it: 120.50 euros are 12050, 5,000 yen are 5000, and 1.234 dinars are 1230. */
export function stripeAmount(amount: number, currency: string): number {
  const smallest = smallestAmount(currency)
  // What binary numbers lose is not carried along: 1.005 is no less than that.
  return Math.round(Number((amount / smallest).toPrecision(14))) * Math.round(unitOf(currency) * smallest)
}

/** The other way round. */
export const amountOf = (counted: number, currency: string): number => counted / unitOf(currency)
