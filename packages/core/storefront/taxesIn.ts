import { toCoins } from '~/packages/core/coins'

/** As it was ordered. Orders from before name no tax. */
export type BoughtItem = { name: string; price_cents: number; quantity: number; tax_rate?: number }

/** What goods cost together. */
export const centsOf = (items: BoughtItem[]): number =>
  items.reduce((sum, { price_cents, quantity }) => sum + price_cents * quantity, 0)

/** The tax in what was bought in the shop of a website, by its rates, the highest first. The order among the sales orders says the same. */
export function taxesIn(items: BoughtItem[], currency: string): { rate: number; cents: number }[] {
  const taxes = new Map<number, number>()
  for (const { price_cents, quantity, tax_rate: rate = 0 } of items) {
    const tax = toCoins((price_cents * quantity * rate) / (100 + rate) / 100, currency)
    if (tax > 0) taxes.set(rate, (taxes.get(rate) ?? 0) + Math.round(tax * 100))
  }
  return [...taxes].toSorted(([one], [other]) => other - one).map(([rate, cents]) => ({ rate, cents }))
}
