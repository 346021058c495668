import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePortalAnalytics } from '~/modules/brand/portals/portalsData'
import { QueryView } from '~/shared/ui/QueryView'
import { TrendLine } from '~/shared/ui/TrendLine'
import { usePortalEditor } from './portalEditor'

/** How often the portal was visited, and what people did there. */
export function PortalStatisticsPanel() {
  const { t, i18n } = useTranslation('portals')
  const query = usePortalAnalytics(usePortalEditor().id)
  return (
    <div className="min-h-0 overflow-y-auto px-4 pb-6">
      <QueryView query={query} size="panel" errorTitle={t('statistics.failed', 'The statistics could not be loaded')}>
        {(summary) => {
          const figures: [string, number][] = [
            [t('statistics.visitors', 'Visitors'), summary.unique_visitors],
            [t('statistics.downloads', 'Downloads'), summary.downloads],
            [t('statistics.templateUses', 'Templates used'), summary.template_uses],
            [t('statistics.templatePreviews', 'Templates looked at'), summary.template_previews],
            [t('statistics.searches', 'Searches'), summary.searches],
          ]
          const recent = summary.visits_by_day.reduce((sum, visits) => sum + visits, 0)
          const write = (count: number) => count.toLocaleString(i18n.language)
          return (
            <>
              <dl>
                <dt className="text-sm text-muted-foreground">{t('statistics.visits', 'Visits')}</dt>
                <dd className="heading tnum text-2xl">{write(summary.total_visits)}</dd>
              </dl>
              {recent > 0 && (
                <>
                  <TrendLine
                    data={summary.visits_by_day}
                    width={248}
                    height={64}
                    color="hsl(var(--chart-1))"
                    className="mt-3 w-full"
                  />
                  <p className="tnum mt-1 text-xs text-muted-foreground">
                    {t('statistics.recent', '{{count}} in the last 90 days', { count: recent })}
                  </p>
                </>
              )}
              <dl className="mt-4 divide-y border-y">
                {figures.map(([label, count]) => (
                  <div key={label} className="flex h-10 items-center justify-between text-sm">
                    <dt className="text-muted-foreground">{label}</dt>
                    <dd className="tnum font-medium">{write(count)}</dd>
                  </div>
                ))}
              </dl>
            </>
          )
        }}
      </QueryView>
    </div>
  )
}
