import { useShareFormat } from './useEquity'

/** A number of shares; none is a line. */
export function ShareCount({ shares }: { shares: number | null }) {
  const { count } = useShareFormat()
  if (!shares) return <span className="text-subtle-foreground">—</span>
  return <span className="tnum">{count(shares)}</span>
}
