import { useQuery } from '@tanstack/react-query'
import { Files, type LucideIcon, PencilRuler, Shapes, Star, WandSparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { type Text, text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import type { HomeMetric, TemplateHomeConfig } from './homeConfig'
import { homeFiguresQuery } from './homeConfigData'

export const metricLooks: Record<HomeMetric, { icon: LucideIcon; label: Text }> = {
  projects_created: { icon: Files, label: text('studio:metrics.projects_created', 'Projects created') },
  templates_used: { icon: WandSparkles, label: text('studio:metrics.templates_used', 'Started from templates') },
  total_templates: { icon: Shapes, label: text('studio:metrics.total_templates', 'Your own templates') },
  draft_count: { icon: PencilRuler, label: text('studio:metrics.draft_count', 'Templates in draft') },
  most_used: { icon: Star, label: text('studio:metrics.most_used', 'Most used template') },
}

function Figures({ metrics }: { metrics: HomeMetric[] }) {
  const { t } = useTranslation('studio')
  const { formatNumber } = useLocaleFormat()
  const workspaceId = useWorkspaceId()
  const { data, isFetching } = useQuery({ ...homeFiguresQuery(workspaceId), enabled: workspaceId !== '' })
  const valueOf = (metric: HomeMetric) => {
    // What could not be counted is not 0.
    if (!data) return isFetching ? '...' : '—'
    const value = data[metric]
    return typeof value === 'number' ? formatNumber(value) : value || t('metrics.none', 'None yet')
  }
  return (
    <section aria-label={t('i18n.overview', 'Overview')}>
      <h2 className="heading mb-3 text-lg">{t('i18n.overview', 'Overview')}</h2>
      <dl className="grid grid-cols-2 gap-3 sm:grid-cols-3 lg:grid-cols-4 xl:grid-cols-5">
        {metrics.map((metric) => {
          const { icon: Icon, label } = metricLooks[metric]
          return (
            <div key={metric} className="min-w-0 rounded-lg border bg-card p-4">
              <dt className="flex items-center gap-2 text-xs text-muted-foreground">
                <Icon size={16} className="shrink-0" aria-hidden />
                {t(label.key, label.english)}
              </dt>
              <dd className="heading tnum mt-2 truncate text-xl">{valueOf(metric)}</dd>
            </div>
          )
        })}
      </dl>
    </section>
  )
}

/** Figures about the templates of the workspace, for administrators others than for members. */
export function OverviewMetricsBlock({ config }: { config: TemplateHomeConfig['overview'] }) {
  // Whoever looks at the page as a member is none.
  const metrics = useUserRole().isAdmin ? config.admin_metrics : config.member_metrics
  return metrics.length > 0 && <WhenSeen className="min-h-32">{() => <Figures metrics={metrics} />}</WhenSeen>
}
