/*
 * Shows one figure as a card, with an optional line on how it moved and room for more below. The
 * arrow tells the direction and the colour tells whether that is welcome, and the two are worked
 * out apart from each other.
 */
import { ArrowDown, ArrowUp, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

type Props = {
  title: string
  value: string
  icon: LucideIcon
  /** In percent, against the time before. */
  change?: number
  /** For what should rather fall, such as costs. */
  invertColor?: boolean
  /**
   * Drawn under the figure, for example a trend line.
   */
  children?: ReactNode
}

/** A figure with its change since the time before. */
export function AdKpiCard({ title, value, icon: Icon, change, invertColor = false, children }: Props) {
  const { t, i18n } = useTranslation('ads')
  // Costs that fall by 12 percent give change -12, which with invertColor counts as good: a green
  // arrow pointing down. Without invertColor the same -12 is red.
  const isGood = change !== undefined && (invertColor ? change < 0 : change > 0)
  // Zero would get the down arrow, but the line is drawn only from 0.5 percent up or down, so a
  // change that rounds to 0% does not appear. The sign is dropped from the text because the arrow
  // carries it.
  const Arrow = change !== undefined && change > 0 ? ArrowUp : ArrowDown
  return (
    <section aria-label={title} className="min-w-0 rounded-lg border px-4 py-3">
      <h2 className="flex items-center gap-1.5 text-xs text-muted-foreground">
        <Icon size={14} aria-hidden />
        {title}
      </h2>
      <p className="heading tnum mt-1 truncate text-xl">{value}</p>
      {change !== undefined && Math.abs(change) >= 0.5 && (
        <p className={classes('mt-0.5 flex items-center gap-1 text-xs', isGood ? 'text-green-text' : 'text-red-text')}>
          <Arrow size={12} aria-hidden />
          {t('vsLastPeriod', '{{change}}% vs last period', {
            change: Math.abs(change).toLocaleString(i18n.language, { maximumFractionDigits: 0 }),
          })}
        </p>
      )}
      {children}
    </section>
  )
}
