import { useState, type PointerEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { writeDay } from '~/shared/ui/days'
import { equityToday } from './shares'
import { useShareFormat } from './useEquity'
import type { VestingStep } from './vesting'
import { chartVesting } from './vestingChart'

type Props = {
  start: string
  granted: number
  steps: VestingStep[]
  /** Within a form. */
  isSmall?: boolean
}

const quarters = [0, 25, 50, 75, 100]

/** How a grant vests: a line of steps with today marked. The table below it says the same in words. */
export function VestingChart({ start, granted, steps, isSmall }: Props) {
  const { t, i18n } = useTranslation('equity')
  const { whole } = useShareFormat()
  const [pointed, setPointed] = useState<number>()
  const chart = chartVesting(start, granted, steps, equityToday())
  const month = new Intl.DateTimeFormat(i18n.language, { month: 'short', year: 'numeric' })
  const shown = pointed === undefined ? undefined : chart.places[pointed]
  const point = ({ currentTarget, clientX }: PointerEvent) => {
    const { left, width } = currentTarget.getBoundingClientRect()
    const x = ((clientX - left) / width) * 100
    const index = chart.places.findLastIndex((place) => place.x <= x + 0.5)
    setPointed(index === -1 ? undefined : index)
  }
  const line = { fill: 'none', strokeWidth: 2, vectorEffect: 'non-scaling-stroke' as const }
  return (
    <figure
      dir="ltr"
      aria-label={t('vesting.chart', 'How the shares vest')}
      className={classes('grid grid-cols-[auto_minmax(0,1fr)] gap-x-3 pt-6', isSmall ? 'pe-2' : 'pe-4')}
    >
      <div className="relative w-14">
        {quarters.map((quarter) => (
          <span
            key={quarter}
            className="tnum absolute end-0 -translate-y-1/2 text-2xs text-subtle-foreground"
            style={{ top: `${100 - quarter}%` }}
          >
            {whole((granted * quarter) / 100)}
          </span>
        ))}
      </div>
      <div
        onPointerMove={point}
        onPointerLeave={() => setPointed(undefined)}
        className={classes('relative', isSmall ? 'h-28' : 'h-60')}
      >
        {quarters.map((quarter) => (
          <span key={quarter} className="absolute inset-x-0 border-t" style={{ top: `${quarter}%` }} />
        ))}
        <svg viewBox="0 0 100 100" preserveAspectRatio="none" className="absolute inset-0 size-full overflow-visible">
          <path d={chart.tint} className="fill-primary/10" />
          <path
            {...line}
            d={chart.coming}
            strokeDasharray={chart.isPaused ? '5 4' : undefined}
            className={isSmall ? 'stroke-primary' : 'stroke-primary/45'}
          />
          <path {...line} d={chart.past} className="stroke-primary" />
        </svg>
        {chart.cliff && !isSmall && (
          <span
            className={classes(
              'absolute -mt-5 px-2 text-2xs whitespace-nowrap text-muted-foreground',
              chart.cliff.x > 20 && '-translate-x-full',
            )}
            style={{ insetInlineStart: `${chart.cliff.x}%`, top: `${chart.cliff.y}%` }}
          >
            {t('vesting.cliffOf', 'Cliff, {{shares}}', { shares: whole(chart.cliff.total) })}
          </span>
        )}
        {chart.today && (
          <>
            <span
              className="absolute inset-y-0 -mt-2 border-s border-dashed border-foreground"
              style={{ insetInlineStart: `${chart.today.x}%` }}
            />
            <span
              className={classes(
                'absolute -top-6 text-2xs font-medium whitespace-nowrap',
                chart.today.x > 92 ? '-translate-x-full' : chart.today.x > 8 && '-translate-x-1/2',
              )}
              style={{ insetInlineStart: `${chart.today.x}%` }}
            >
              {t('common:today', 'Today')}
            </span>
            <span
              className="absolute -m-1.5 size-3 rounded-full border-2 border-card bg-primary"
              style={{ insetInlineStart: `${chart.today.x}%`, top: `${chart.today.y}%` }}
            />
          </>
        )}
        {shown && (
          <span
            className={classes(
              'on-ink pointer-events-none absolute z-sticky -mt-8 rounded-sm bg-frame px-2 py-1 text-2xs whitespace-nowrap text-foreground',
              shown.x > 75 ? '-translate-x-full' : shown.x > 25 && '-translate-x-1/2',
            )}
            style={{ insetInlineStart: `${shown.x}%`, top: `${shown.y}%` }}
          >
            {t('vesting.stepOf', '{{day}}: {{shares}} in total', {
              day: writeDay(shown.step.day, i18n.language),
              shares: whole(shown.step.total),
            })}
          </span>
        )}
      </div>
      <span />
      <div className="mt-2 flex justify-between text-2xs whitespace-nowrap text-subtle-foreground">
        {chart.marks.map((mark, index) => (
          <span key={index} className={classes(index % 2 === 1 && 'max-sm:hidden')}>
            {month.format(mark)}
          </span>
        ))}
      </div>
    </figure>
  )
}
