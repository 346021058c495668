type Campaign = { budget_type: string; budget_amount: number; start_date: string | null; end_date: string | null }

/** What a campaign can cost a day, as the gate for money counts it. */
export function costADay({ budget_type, budget_amount: amount, start_date: start, end_date: end }: Campaign): number {
  if (budget_type === 'daily' || !end) return amount
  const days = (Date.parse(end) - Date.parse(start ?? end)) / 86_400_000 + 1
  return Math.round((amount / Math.max(days, 1)) * 100) / 100
}
