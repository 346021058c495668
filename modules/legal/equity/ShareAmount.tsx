import { useRegister, useShareFormat } from './useEquity'

/** Money in the currency of the company; prices of a share have as many digits as they need. */
export function ShareAmount({ amount, isPrice }: { amount: number | null; isPrice?: boolean }) {
  const { currency } = useRegister()
  const { money, price } = useShareFormat()
  if (!amount) return <span className="text-subtle-foreground">—</span>
  return <bdi className="tnum">{isPrice ? price(amount, currency) : money(amount, currency)}</bdi>
}
