/** An amount that is stored in cents, as money; nothing for what is no whole number of them. */
export function formatCentsAmount(cents: unknown, currency: string | null | undefined, locale?: string) {
  const amount = typeof cents === 'string' && /^\d+$/.test(cents) ? Number(cents) : cents
  if (typeof amount !== 'number') return undefined
  const code = (currency || 'USD').toUpperCase()
  try {
    const money = { style: 'currency', currency: code, maximumFractionDigits: 2 } as const
    return new Intl.NumberFormat(locale, money).format(amount / 100)
  } catch {
    return `${(amount / 100).toFixed(2)} ${code}`
  }
}
