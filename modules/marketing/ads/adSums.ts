/**
 * Adds up account totals in one pass, with a map holding spend and conversions for each currency.
 * Currencies without spend are left out of both money lists, yet their conversions and clicks
 * still count in the overall sums, which need no currency.
 */
type Total = { currency: string; spend: number; conversions: number; clicks: number }

/** Sums of several accounts. Money stands by its currency, the largest first; what a conversion cost, too. */
export function sumsByCurrency(totals: Total[]) {
  const byCurrency = new Map<string, { spend: number; conversions: number }>()
  for (const { currency, spend, conversions } of totals) {
    const sum = byCurrency.get(currency) ?? { spend: 0, conversions: 0 }
    byCurrency.set(currency, { spend: sum.spend + spend, conversions: sum.conversions + conversions })
  }
  // Conversions decide the order and spend only breaks a tie: EUR 50 with 20 conversions comes
  // before NOK 300 with 10.
  const sums = [...byCurrency]
    .filter(([, { spend }]) => spend > 0)
    .toSorted(([, one], [, next]) => next.conversions - one.conversions || next.spend - one.spend)
  const add = (values: number[]) => values.reduce((sum, value) => sum + value, 0)
  return {
    spend: sums.map(([currency, { spend }]) => ({ currency, amount: spend })),
    costOfEach: sums
      .filter(([, { conversions }]) => conversions > 0)
      .map(([currency, { spend, conversions }]) => ({ currency, amount: spend / conversions })),
    conversions: add(totals.map(({ conversions }) => conversions)),
    clicks: add(totals.map(({ clicks }) => clicks)),
  }
}
