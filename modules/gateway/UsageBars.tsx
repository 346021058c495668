/*
 * Draws one column for each usage row, with failed requests stacked above successful ones. Heights
 * are shares of the busiest row, so columns can be compared with each other but say nothing of
 * absolute numbers.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeDay } from '~/shared/ui/days'
import { Tooltip } from '~/shared/ui/Tooltip'
import type { UsageRow } from './client/usage'

/** The requests of each day, with those that failed in red. */
export function UsageBars({ rows }: { rows: UsageRow[] }) {
  const { t, i18n } = useTranslation('gateway')
  // The 1 at the end keeps the division below from meeting zero when no row has requests, and
  // `most` from being -Infinity when there are no rows. With a busiest day of 40, a count of 10 is
  // 25% high.
  const most = Math.max(...rows.map(({ total_requests }) => total_requests), 1)
  const height = (count: number) => ({ height: `${(count / most) * 100}%` })
  return (
    <ul className="flex h-44 shrink-0 gap-px px-4 py-3 md:px-6">
      {rows.map(({ name, total_requests, error_count, success_count }) => {
        // Used twice: as the tooltip, and as hidden text for screen readers, to whom the bars say
        // nothing.
        const words = t('usage.dayWords', '{{day}}: {{requests}} requests, {{errors}} failed', {
          day: writeDay(name ?? '', i18n.language),
          requests: total_requests.toLocaleString(i18n.language),
          errors: error_count.toLocaleString(i18n.language),
        })
        return (
          <li key={name} className="min-w-0 flex-1">
            <Tooltip text={words}>
              <span className="flex h-full flex-col items-center justify-end rounded-sm border-b hover:bg-hover">
                <span className="w-2/3 max-w-6 rounded-t-xs bg-destructive" style={height(error_count)} />
                <span className="w-2/3 max-w-6 bg-chart-1" style={height(success_count)} />
                <span className="sr-only">{words}</span>
              </span>
            </Tooltip>
          </li>
        )
      })}
    </ul>
  )
}
