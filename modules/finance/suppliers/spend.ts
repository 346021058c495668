type Bill = { status: string; total: number; currency: string }

/** Drafts and voided bills are no spending, and currencies are never added together. */
export function spendOf(bills: Bill[]): [currency: string, total: number][] {
  const sums = new Map<string, number>()
  for (const { status, total, currency } of bills) {
    if (status !== 'draft' && status !== 'voided') sums.set(currency, (sums.get(currency) ?? 0) + total)
  }
  return [...sums].toSorted(([, one], [, other]) => other - one)
}
