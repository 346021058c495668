/** Amounts by their currencies, which are never added to each other. */
export type Sums = Record<string, number>

export const addTo = (sums: Sums, currency: string, amount: number): void => {
  sums[currency] = (sums[currency] ?? 0) + (Number(amount) || 0)
}

/** The sum in the workspace's currency, or in whichever there is, and those in others. */
export function splitSums(sums: Sums, preferred = 'USD') {
  const present = Object.entries(sums).filter(([, amount]) => amount !== 0)
  const main = present.find(([currency]) => currency === preferred) ?? present[0] ?? [preferred, 0]
  return { main, others: present.filter(([currency]) => currency !== main[0]) }
}
