import { expect, it } from 'vitest'
import { toCoins } from '~/packages/core/coins'
import { expectedChange, partsByWorth, splitBudget } from './splitBudget'

const campaign = (budget: number, conversions: number, spend = budget * 30) => ({
  budget,
  conversions,
  spend,
  clicks: 100,
})
const sum = (values: number[]) =>
  toCoins(
    values.reduce((total, value) => total + value, 0),
    'EUR',
  )
const split = (campaigns: ReturnType<typeof campaign>[], total: number, parts: number[], limit: number) =>
  splitBudget(campaigns, { total, parts, limit, currency: 'EUR' })

it('gives more to what brings more, spends the whole sum, and starves nobody', () => {
  const campaigns = [campaign(30, 90), campaign(30, 10), campaign(20, 0, 0)]
  const amounts = split(campaigns, 80, partsByWorth(campaigns), 50)
  expect(amounts[0]).toBeGreaterThan(30)
  expect(amounts[1]).toBeLessThan(30)
  expect(sum(amounts)).toBe(80)
  expect(expectedChange(campaigns, amounts)).toBeGreaterThan(0)
  expect(Math.min(...split(campaigns, 80, [1, 0, 0], 50))).toBeGreaterThan(0)
})

it.each([
  ['less than now', 20, 20],
  ['an odd sum', 33.33, 33.33],
  ['more than a person may raise budgets to', 500, 120],
])('splits %s', (_, total, given) => {
  const campaigns = [campaign(30, 60), campaign(30, 30), campaign(20, 15)]
  const amounts = split(campaigns, total, partsByWorth(campaigns), 50)
  expect(sum(amounts)).toBe(given)
  expect(amounts.every((amount, at) => amount > 0 && amount <= campaigns[at]!.budget * 1.5)).toBe(true)
})

it('comes to an end where large budgets differ by their rounding alone', () => {
  const campaigns = [campaign(1_232_052.53, 0, 0), campaign(1_373_695.9, 0, 0)]
  expect(sum(split(campaigns, 5_211_496.86, partsByWorth(campaigns), 100))).toBeCloseTo(5_211_496.86, 1)
})

it.each([
  ['JPY', 80_000, 100],
  ['KWD', 80, 0.1],
])('splits %s in round amounts of its own coins', (currency, total, step) => {
  const campaigns = [campaign(total / 2, 60), campaign(total / 2, 31)]
  const amounts = splitBudget(campaigns, { total, parts: partsByWorth(campaigns), limit: 50, currency })
  expect(amounts.map((amount) => toCoins(amount / step, 'KWD') % 1)).toEqual([0, 0])
  expect(amounts[0]! + amounts[1]!).toBeCloseTo(total, 6)
})
