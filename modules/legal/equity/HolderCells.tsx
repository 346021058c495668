import type { Text } from '~/packages/core/text'
import { percentOf } from './shares'
import { useRegister, useShareFormat } from './useEquity'
import { useNameOptions } from './useNameOptions'

export function KindName({ names, value }: { names: Record<string, Text>; value: string | null }) {
  return <>{useNameOptions().nameOf(names, value)}</>
}

/** Of all issued shares. */
export function IssuedPart({ shares }: { shares: number }) {
  const { totals } = useRegister()
  const { percent } = useShareFormat()
  if (shares === 0) return <span className="text-subtle-foreground">—</span>
  return <span className="tnum font-medium">{percent(percentOf(shares, totals?.issued ?? 0))}</span>
}
