import { coinDigits } from '~/packages/core/coins'

const coinsOf = (amount: number, currency: string) =>
  Math.round(Number((amount * 10 ** coinDigits(currency)).toPrecision(14)))
/** Of whole coins, in hundredths of a percent, so that nothing is lost to binary numbers. */
const share = (coins: number, percent: number) => Math.round((coins * Math.round(percent * 100)) / 10_000)

/** What something costs at a peak time. */
export const peakPrice = (price: number, percent: number | undefined, currency: string): number => {
  const coins = coinsOf(price, currency)
  return (coins + share(coins, percent ?? 0)) / 10 ** coinDigits(currency)
}

/**
 * What a guest pays: lines at the prices of the moment, less what an offer takes off the sum. Page and server both ask it.
 * Card services take dinars in hundredths only: what is smaller is let off, so that guests pay the sum that they see.
 */
export function guestTotals(
  lines: { price: number; quantity: number }[],
  offer: { percent: number } | undefined,
  currency: string,
) {
  const scale = 10 ** coinDigits(currency)
  const subtotal = lines.reduce((sum, { price, quantity }) => sum + coinsOf(price, currency) * quantity, 0)
  const offered = share(subtotal, Math.min(offer?.percent ?? 0, 100))
  const rounding = scale === 1000 ? (subtotal - offered) % 10 : 0
  const discount = offered + rounding
  return {
    subtotal: subtotal / scale,
    /** With the rounding in it. */
    discount: discount / scale,
    rounding: rounding / scale,
    total: (subtotal - discount) / scale,
  }
}
