import { coinDigits } from '~/packages/core/coins'
import type { AdProgramSpec } from './adProgramSpec'
import { googleCampaignTypes } from './googleCampaignTypes'

export type NetworkBudget = {
  platform: string
  percentage: number
  daily: number
  /** For the whole time; undefined where a daily budget has no end. */
  total: number | undefined
  /** What each of Google's campaigns has a day, by its kind. */
  campaigns: { type: string; daily: number }[]
}

export type ProgramBudget = {
  days: number | undefined
  daily: number
  total: number | undefined
  networks: NetworkBudget[]
}

const dayOf = (moment: string) => Date.parse(`${moment.split('T')[0]}T00:00:00Z`)

/** From the first day to the last, both of them counted. */
export function daysOfProgram({ startDate, endDate }: AdProgramSpec['budget']): number | undefined {
  const days = startDate && endDate ? (dayOf(endDate) - dayOf(startDate)) / 86_400_000 + 1 : Number.NaN
  return days >= 1 ? Math.round(days) : undefined
}

/** Shares of whole coins that add up to all of them: what rounding leaves over goes where it cut off most. */
export function shareCoins(coins: number, weights: number[]): number[] {
  const sum = weights.reduce((all, weight) => all + weight, 0)
  if (!(sum > 0)) return weights.map(() => 0)
  const exact = weights.map((weight) => Number(((coins * weight) / sum).toPrecision(14)))
  const shares = exact.map(Math.floor)
  const left = coins - shares.reduce((all, share) => all + share, 0)
  const order = exact.map((share, at) => ({ at, cut: share - Math.floor(share) })).toSorted((a, b) => b.cut - a.cut)
  for (const { at } of order.slice(0, left)) shares[at]! += 1
  return shares
}

/** Which networks share the budget, and how. Some of them may not be asked for. */
function weightsOf({ budget, platforms }: AdProgramSpec, networks: string[]): Map<string, number> {
  const { allocationRule, platformAllocation } = budget
  if (allocationRule === 'manual' && platformAllocation) {
    return new Map(
      [...new Set([...Object.keys(platformAllocation), ...networks])].map((one) => [
        one,
        Math.max(platformAllocation[one]?.percentage ?? 0, 0),
      ]),
    )
  }
  return new Map([...new Set([...(platforms ?? []), ...networks])].map((one) => [one, 1]))
}

/**
 * The money of a program, split once for everybody: by network, by day and by Google's campaigns. Parts always add up to the whole, in
 * coins of the currency, and a day never costs more than its part of the whole time.
 */
export function splitProgramBudget(spec: AdProgramSpec, networks: string[]): ProgramBudget {
  const { totalBudget, type, currency } = spec.budget
  const coin = 10 ** coinDigits(currency)
  const amount = Number.isFinite(totalBudget) ? Math.max(totalBudget ?? 0, 0) : 0
  const coins = Math.floor(Number((amount * coin).toPrecision(14)))
  const days = daysOfProgram(spec.budget)
  const isWhole = type === 'lifetime'
  // Without an end nobody knows how many days there are; the checks refuse that.
  const dailyCoins = isWhole ? Math.floor(coins / (days ?? 1)) : coins
  const totalCoins = isWhole ? coins : days && coins * days
  const weights = weightsOf(spec, networks)
  const sum = [...weights.values()].reduce((all, weight) => all + weight, 0)
  const daily = shareCoins(dailyCoins, [...weights.values()])
  const totals = totalCoins === undefined ? [] : shareCoins(totalCoins, [...weights.values()])
  const types = googleCampaignTypes(spec)
  const shares = [...weights].map(([platform, weight], at): NetworkBudget => {
    const parts = shareCoins(
      daily[at] ?? 0,
      types.map(() => 1),
    )
    return {
      platform,
      percentage: sum > 0 ? (weight / sum) * 100 : 0,
      daily: (daily[at] ?? 0) / coin,
      total: totals[at] === undefined ? undefined : totals[at] / coin,
      campaigns:
        platform === 'google' ? types.map((one, place) => ({ type: one, daily: (parts[place] ?? 0) / coin })) : [],
    }
  })
  return {
    days,
    daily: dailyCoins / coin,
    total: totalCoins === undefined ? undefined : totalCoins / coin,
    networks: networks.flatMap((one) => shares.find(({ platform }) => platform === one) ?? []),
  }
}

/** What one network has. */
export function budgetAt(spec: AdProgramSpec, platform: string): NetworkBudget {
  const [own] = splitProgramBudget(spec, [platform]).networks
  return own ?? { platform, percentage: 0, daily: 0, total: undefined, campaigns: [] }
}
