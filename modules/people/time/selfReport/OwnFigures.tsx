import { useNumbers } from '~/modules/people/time/reports/useNumbers'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import type { Metrics } from './selfReport'

const shown: [name: string, label: Text][] = [
  ['hours', text('time:figure.hours', 'Hours')],
  ['tasks_done', text('time:figure.done', 'Tasks done')],
  ['tasks_in_time', text('time:onTime', 'On time')],
  ['courses_done', text('time:courses', 'Courses done')],
]

/** The figures that go along with a report. */
export function OwnFigures({ metrics }: { metrics: Metrics }) {
  const { t, i18n } = useTranslation('time')
  const { hours } = useNumbers()
  return (
    <dl className="grid grid-cols-2 gap-4 sm:col-span-2 sm:grid-cols-4">
      {shown.map(([name, { key, english }]) => {
        const value = Number(metrics[name] ?? 0)
        return (
          <div key={name}>
            <dt className="text-xs text-muted-foreground">{t(key, english)}</dt>
            <dd className="heading tnum text-xl">
              {name === 'hours' ? hours(value) : value.toLocaleString(i18n.language)}
            </dd>
          </div>
        )
      })}
    </dl>
  )
}
