import { coinDigits, toCoins } from '~/packages/core/coins'

/** What a campaign may cost a day, and what it cost and brought lately. */
export type Earning = { budget: number; spend: number; clicks: number; conversions: number }

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)

/** What each campaign brings for its money, beside the others: 1 is as much as all of them together. Without results it counts as 1. */
export function worthOf(campaigns: Earning[]): number[] {
  const counts = campaigns.some(({ conversions }) => conversions > 0) ? 'conversions' : 'clicks'
  const usual = sum(campaigns.map((one) => one[counts])) / sum(campaigns.map(({ spend }) => spend))
  return campaigns.map((one) => (one.spend > 0 && usual > 0 ? one[counts] / one.spend / usual : 1))
}

/** More for what brings more, though nothing doubles or halves its part by the results of a few weeks. */
export const partsByWorth = (campaigns: Earning[]): number[] => {
  const worth = worthOf(campaigns)
  return campaigns.map(({ budget }, at) => budget * Math.min(Math.max(worth[at] ?? 1, 0.5), 2))
}

/** No campaign is starved. */
const least = 0.2

/**
 * Splits a sum in the ratio of some parts. No budget rises by more than `limit` percent; what has no room is left over. Amounts
 * are round, and what that leaves goes to the largest parts.
 */
export function splitBudget(
  campaigns: Pick<Earning, 'budget'>[],
  { total, parts, limit, currency }: { total: number; parts: number[]; limit: number; currency: string },
) {
  const coin = 10 ** -coinDigits(currency)
  const inCoins = (amount: number) => toCoins(amount, currency)
  const shrinking = Math.min(1, total / sum(campaigns.map(({ budget }) => budget)))
  const lows = campaigns.map(({ budget }) => budget * least * shrinking)
  const highs = campaigns.map(({ budget }) => inCoins(Math.floor((budget * (100 + limit)) / 100 / coin + 1e-9) * coin))
  const given = new Map<number, number>()
  while (given.size < campaigns.length) {
    const open = campaigns.flatMap((_, at) => (given.has(at) ? [] : [at]))
    const left = total - sum([...given.values()])
    const whole = sum(open.map((at) => parts[at] ?? 0))
    const wanted = open.map((at) => (whole > 0 ? (left * (parts[at] ?? 0)) / whole : left / open.length))
    const fitting = open.map((at, place) => Math.min(Math.max(wanted[place] ?? 0, lows[at] ?? 0), highs[at] ?? 0))
    // Those who get too much, or those who get too little, are settled before the others.
    const excess = sum(fitting) - sum(wanted)
    const settled = open.filter((_, place) => {
      const change = (fitting[place] ?? 0) - (wanted[place] ?? 0)
      return excess > 1e-9 ? change > 1e-9 : excess < -1e-9 ? change < -1e-9 : true
    })
    // Large amounts can differ by their rounding alone: then all are settled.
    for (const at of settled.length > 0 ? settled : open) given.set(at, fitting[open.indexOf(at)] ?? 0)
  }
  const step = total / campaigns.length >= 1000 * coin ? 100 * coin : coin
  const amounts = campaigns.map((_, at) => Math.max(Math.floor((given.get(at) ?? 0) / step + 1e-9) * step, coin))
  let rest = inCoins(total - sum(amounts))
  for (const at of campaigns.map((_, place) => place).toSorted((one, next) => (parts[next] ?? 0) - (parts[one] ?? 0))) {
    const more = Math.max(Math.min(rest, (highs[at] ?? 0) - (amounts[at] ?? 0)), 0)
    amounts[at] = inCoins((amounts[at] ?? 0) + more)
    rest = inCoins(rest - more)
  }
  return amounts
}

/** How much more each unit of money would bring by another split, in percent, if each campaign went on as it did. */
export function expectedChange(campaigns: Earning[], amounts: number[]): number {
  const worth = worthOf(campaigns)
  const brought = (budgets: number[]) =>
    sum(budgets.map((budget, at) => budget * (worth[at] ?? 1))) / (sum(budgets) || 1)
  const before = brought(campaigns.map(({ budget }) => budget))
  return before > 0 ? Math.round((brought(amounts) / before - 1) * 100) : 0
}
