import { ArrowDown, ArrowUp } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { useNumber } from '~/modules/marketing/services/useNumber'

type Props = { value: number; benchmark: number; lowerIsBetter?: boolean }

/** How a share stands beside the average. Less than one point says nothing. */
export function BenchmarkBadge({ value, benchmark, lowerIsBetter = false }: Props) {
  const { t } = useTranslation('marketing')
  const { one } = useNumber()
  const difference = lowerIsBetter ? benchmark - value : value - benchmark
  if (Math.abs(difference) < 1) return null
  const isGood = difference > 0
  const Arrow = isGood ? ArrowUp : ArrowDown
  const points = one(Math.abs(difference))
  return (
    <span className={classes('inline-flex items-center gap-0.5 text-xs', isGood ? 'text-green-text' : 'text-red-text')}>
      <Arrow size={12} aria-hidden />
      {isGood === lowerIsBetter
        ? t('belowAverage', '{{points}}% below avg', { points })
        : t('aboveAverage', '{{points}}% above avg', { points })}
    </span>
  )
}
