import { colon } from '~/packages/core/languages/colon'
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { DateRangePicker } from '~/shared/ui/DateRangePicker'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { callAnalyticsRange, type ChartPoint, dayKey, fillCallBuckets, type Period } from './analytics'
import { callFiguresQuery } from './callsData'

/** How many calls came in a time, and who answered them. */
export function CallFigures() {
  const { t, i18n } = useTranslation('calls')
  const [period, setPeriod] = useState<Period>('7d')
  const [days, setDays] = useState<{ from: string | null; to: string | null }>({ from: null, to: null })
  const { start, end, bucket } = callAnalyticsRange(period, days.from, days.to)
  const query = useQuery(callFiguresQuery(useWorkspaceId(), dayKey(start), dayKey(end), bucket))
  return (
    <section aria-label={t('figures.title', 'Figures')} className="grid gap-5 p-4 md:p-6">
      <div className="flex flex-wrap items-end gap-3">
        <Select
          hideLabel
          label={t('figures.period', 'Period')}
          options={[
            { value: 'today', label: t('figures.today', 'Today') },
            { value: '7d', label: t('figures.week', 'Last 7 days') },
            { value: 'month', label: t('figures.month', 'This month') },
            { value: 'year', label: t('figures.year', 'This year') },
            { value: 'all', label: t('figures.all', 'All time') },
            { value: 'custom', label: t('figures.custom', 'Other days') },
          ]}
          value={period}
          onChange={setPeriod}
        />
        {period === 'custom' && <DateRangePicker label={t('figures.days', 'Days')} value={days} onChange={setDays} />}
      </div>
      <QueryView query={query} size="panel" errorTitle={t('figures.failed', 'The figures could not be loaded')}>
        {(rows) => <Chart points={fillCallBuckets(rows, start, end, bucket, i18n.language)} />}
      </QueryView>
    </section>
  )
}

function Chart({ points }: { points: ChartPoint[] }) {
  const { t, i18n } = useTranslation('calls')
  const sum = (name: 'total' | 'ai_handled' | 'human_handled' | 'missed') =>
    points.reduce((all, point) => all + point[name], 0)
  const most = Math.max(1, ...points.map(({ total }) => total))
  return (
    <>
      <FigureStrip
        figures={[
          { label: t('title', 'Calls'), value: sum('total').toLocaleString(i18n.language) },
          { label: t('figures.ai', 'Led by agents'), value: sum('ai_handled').toLocaleString(i18n.language) },
          {
            label: t('figures.people', 'Answered by people'),
            value: sum('human_handled').toLocaleString(i18n.language),
          },
          { label: t('figures.missed', 'Missed'), value: sum('missed').toLocaleString(i18n.language) },
        ]}
      />
      <ol className="flex h-40 items-end gap-px border-b">
        {points.map(({ key, label, total, ai_handled }) => (
          <li
            key={key}
            title={`${label}${colon()}${total}`}
            className="flex h-full min-w-0 flex-1 flex-col justify-end"
            aria-label={t('figures.point', '{{time}}: {{calls}} calls, {{ai}} led by agents', {
              time: label,
              calls: total,
              ai: ai_handled,
            })}
          >
            <span
              className="block rounded-t-xs bg-chart-1/30"
              style={{ height: `${((total - ai_handled) / most) * 100}%` }}
            />
            <span className="block bg-chart-1" style={{ height: `${(ai_handled / most) * 100}%` }} />
          </li>
        ))}
      </ol>
      <p className="flex justify-between text-2xs text-subtle-foreground">
        <span>{points[0]?.label}</span>
        <span>{points.at(-1)?.label}</span>
      </p>
    </>
  )
}
