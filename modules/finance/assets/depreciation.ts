import { toCoins } from '~/packages/core/coins'

export type Depreciating = {
  currency?: string | null
  purchase_date: string
  purchase_price?: number | null
  salvage_value?: number | null
  useful_life_months?: number | null
  depreciation_method?: string | null
  status: string
}

const closed = ['disposed', 'fully_depreciated', 'sold', 'broken']
/** As the books round it: `internal.depreciation_of`. */
const coinsOf =
  ({ currency }: Depreciating) =>
  (amount: number) =>
    toCoins(amount, currency ?? 'USD')

/** Calendar months from the first day to the second one. Both may be months ("2026-05"). */
function monthsBetween(first: string, second: string): number {
  const countOf = (day: string) => Number(day.slice(0, 4)) * 12 + Number(day.slice(5, 7))
  return countOf(second) - countOf(first)
}

function factsOf({ purchase_price, salvage_value, useful_life_months }: Depreciating) {
  const [price, salvage] = [purchase_price ?? 0, salvage_value ?? 0]
  return { price, salvage, life: useful_life_months || 60, base: Math.max(0, price - salvage) }
}

/** What each month takes from an asset whose value falls by the same share of what is left. */
function decliningCharges(asset: Depreciating, months: number): number[] {
  const { price, salvage, life } = factsOf(asset)
  const charges: number[] = []
  let book = price
  while (charges.length < months) {
    const charge = Math.max(0, Math.min((book * 2) / life, book - salvage))
    charges.push(charge)
    book -= charge
    if (book <= salvage) break
  }
  return charges
}

/** What a month ("2026-05") takes from an asset. The month of its purchase is the first one. */
export function computeMonthlyDepreciation(asset: Depreciating, period: string): number {
  const { life, base } = factsOf(asset)
  const place = monthsBetween(asset.purchase_date, period) + 1
  if (closed.includes(asset.status) || base === 0 || place < 1 || place > life) return 0
  const inCoins = coinsOf(asset)
  if (asset.depreciation_method === 'declining_balance') return inCoins(decliningCharges(asset, place)[place - 1] ?? 0)
  const charge = inCoins(base / life)
  const left = base - charge * (place - 1)
  // The last month takes what rounding left. Where that was up nothing may be left for it: no asset loses more than it cost.
  return inCoins(Math.max(0, place === life ? left : Math.min(charge, left)))
}

/** What an asset has lost by a day, and what it is still worth. */
export function computeDepreciationToDate(asset: Depreciating, today: string) {
  const { price, salvage, life, base } = factsOf(asset)
  if (asset.status === 'disposed' || base === 0) return { accumulated: 0, currentValue: price, monthlyRate: 0 }
  const months = Math.min(Math.max(0, monthsBetween(asset.purchase_date, today)), life)
  const isStraight = asset.depreciation_method !== 'declining_balance'
  const lost = isStraight
    ? Math.min(base, (base / life) * months)
    : decliningCharges(asset, months).reduce((sum, charge) => sum + charge, 0)
  const inCoins = coinsOf(asset)
  return {
    accumulated: inCoins(lost),
    currentValue: inCoins(Math.max(salvage, price - lost)),
    monthlyRate: inCoins(isStraight ? base / life : (price * 2) / life),
  }
}

/** The value of an asset along its life, in months since its purchase: about sixty places, and today. */
export function worthOverLife(asset: Depreciating, today: string) {
  const { life } = factsOf(asset)
  const lived = Math.min(Math.max(0, monthsBetween(asset.purchase_date, today)), life)
  const step = Math.ceil(life / 60)
  const places = new Set([lived, life, ...Array.from({ length: Math.ceil(life / step) }, (_, index) => index * step)])
  const points = [...places]
    .toSorted((one, other) => one - other)
    .map((place) => {
      const { currentValue } = computeDepreciationToDate(asset, monthLater(asset.purchase_date, place))
      return { place, value: currentValue }
    })
  return { life, lived, points }
}

/** The month so many months after a day, as "2026-05". */
export function monthLater(day: string, months: number): string {
  const count = Number(day.slice(0, 4)) * 12 + Number(day.slice(5, 7)) - 1 + months
  return `${Math.floor(count / 12)}-${String((count % 12) + 1).padStart(2, '0')}`
}

/** The month before a day, as "2026-05". */
export const monthBefore = (today: string): string => monthLater(today, -1)
