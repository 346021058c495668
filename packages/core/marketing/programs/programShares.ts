import type { AdProgramSpec } from './adProgramSpec'
import { shareCoins } from './splitProgramBudget'

export type Shares = Record<string, number>

const sumOf = (shares: Shares) => Object.values(shares).reduce((sum, share) => sum + share, 0)

/** Whole per cents that make 100, as near as possible to what each had. */
function rounded(shares: Shares): Shares {
  const names = Object.keys(shares)
  const whole = shareCoins(100, sumOf(shares) > 0 ? Object.values(shares) : names.map(() => 1))
  return Object.fromEntries(names.map((name, at) => [name, whole[at] ?? 0]))
}

/** The shares of networks as people see them: their own, or the same for all. */
export function sharesOf({ budget }: Pick<AdProgramSpec, 'budget'>, networks: string[]): Shares {
  const { allocationRule, platformAllocation = {} } = budget
  if (allocationRule !== 'manual')
    return networks.length > 0 ? rounded(Object.fromEntries(networks.map((one) => [one, 1]))) : {}
  return Object.fromEntries(networks.map((one) => [one, platformAllocation[one]?.percentage ?? 0]))
}

/** One that comes gets an equal part; what one leaves behind is shared by the others as they shared before. */
export function reshare(shares: Shares, networks: string[]): Shares {
  if (networks.length === 0) return {}
  const stay = Object.fromEntries(networks.filter((one) => one in shares).map((one) => [one, shares[one] ?? 0]))
  const added = networks.filter((one) => !(one in shares))
  const before = sumOf(stay) || 1
  const part = added.length > 0 ? before / Math.max(networks.length - added.length, 1) : 0
  return rounded({ ...stay, ...Object.fromEntries(added.map((one) => [one, part])) })
}

/** Moves the border between two neighbours; neither gets less than nothing. */
export function moveShare(shares: Shares, one: string, next: string, steps: number): Shares {
  const [before, after] = [shares[one] ?? 0, shares[next] ?? 0]
  const moved = Math.min(Math.max(steps, -before), after)
  return { ...shares, [one]: before + moved, [next]: after - moved }
}

/** The budget with these shares, chosen by hand. */
export const withShares = (budget: AdProgramSpec['budget'], shares: Shares): AdProgramSpec['budget'] => ({
  ...budget,
  allocationRule: 'manual',
  platformAllocation: Object.fromEntries(Object.entries(shares).map(([name, percentage]) => [name, { percentage }])),
})
