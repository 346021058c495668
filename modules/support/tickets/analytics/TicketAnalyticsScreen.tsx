import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { knownStatus, ticketStatuses } from '~/shared/tickets/ticket'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Tabs } from '~/shared/ui/Tabs'
import { useState } from 'react'
import { TicketsPath } from '~/modules/support/tickets/TicketsPath'
import { writeSpan } from '~/modules/support/tickets/ticketTime'
import { useIsSupportWorkspace } from '~/modules/support/tickets/useIsSupportWorkspace'
import { useTicketCategories } from '~/modules/support/tickets/useTicketCategories'
import { BarList, ChartSection, WeeklyTrend } from './Charts'
import { ticketAnalyticsQuery, type TicketAnalytics } from './ticketAnalytics'

/** How well customers are answered. */
export function TicketAnalyticsScreen() {
  const { t } = useTranslation('support')
  const [about, setAbout] = useState<'customers' | 'product'>('customers')
  const isSupport = useIsSupportWorkspace()
  const analytics = useQuery(ticketAnalyticsQuery(useWorkspaceId(), about === 'product'))
  return (
    <Page title={t('supportAnalytics.title', 'Support Analytics')} path={<TicketsPath />} width="page">
      <p className="mb-4 text-sm text-muted-foreground">
        {t('supportAnalytics.trackPerformance', 'Track performance and trends')} ·{' '}
        {t('supportAnalytics.period', 'last 12 weeks')}
      </p>
      {isSupport && (
        <div className="mb-4 w-fit">
          <Tabs
            variant="segmented"
            label={t('supportAnalytics.title', 'Support Analytics')}
            value={about}
            onChange={setAbout}
            tabs={[
              { value: 'customers', label: t('customers', 'Customers') },
              { value: 'product', label: t('tab.product', 'Product') },
            ]}
          />
        </div>
      )}
      <QueryView query={analytics}>
        {(found) => <Figures analytics={found} isOfProduct={about === 'product'} />}
      </QueryView>
    </Page>
  )
}

function Figures({ analytics, isOfProduct }: { analytics: TicketAnalytics; isOfProduct: boolean }) {
  const { t, i18n } = useTranslation('support')
  const categories = useTicketCategories()
  const { active, response_seconds, resolution_seconds, resolution_rate, ai_deflection } = analytics
  const share = new Intl.NumberFormat(i18n.language, { style: 'percent', maximumFractionDigits: 0 })
  const time = (seconds: number | null) => (seconds === null ? '—' : writeSpan(seconds * 1000, i18n.language, 2))
  const percent = (part: number | null) => (part === null ? '—' : share.format(part))
  const bars = (counts: Record<string, number>, nameOf: (key: string) => string = (key) => key) =>
    Object.entries(counts).map(([key, count]) => ({ name: nameOf(key), count }))
  const statusName = (stored: string) => {
    const status = knownStatus(stored)
    return status ? t(ticketStatuses[status].label.key, ticketStatuses[status].label.english) : stored
  }
  const words = (text: string) => text.charAt(0).toUpperCase() + text.slice(1).replaceAll('_', ' ')
  return (
    <>
      <FigureStrip
        figures={[
          {
            label: t('supportAnalytics.activeTickets', 'Active Tickets'),
            value: active.toLocaleString(i18n.language),
          },
          { label: t('supportAnalytics.avgResponseTime', 'Avg Response Time'), value: time(response_seconds) },
          { label: t('supportAnalytics.avgResolutionTime', 'Avg Resolution Time'), value: time(resolution_seconds) },
          { label: t('supportAnalytics.resolutionRate', 'Resolution Rate'), value: percent(resolution_rate) },
          { label: t('supportAnalytics.aiDeflection', 'AI Deflection'), value: percent(ai_deflection) },
        ]}
      />
      <div className="mt-3 grid grid-cols-1 gap-4 lg:grid-cols-2">
        <div className="lg:col-span-2">
          <ChartSection title={t('supportAnalytics.weeklyTicketTrend', 'Weekly Ticket Trend')}>
            <WeeklyTrend weeks={analytics.weeks} />
          </ChartSection>
        </div>
        <ChartSection title={t('supportAnalytics.ticketsByCategory', 'Tickets by Category')}>
          <BarList
            bars={bars(
              analytics.categories,
              (key) => categories.find(({ value }) => value === key)?.label ?? words(key),
            )}
          />
        </ChartSection>
        <ChartSection title={t('supportAnalytics.ticketsByStatus', 'Tickets by Status')}>
          <BarList bars={bars(analytics.statuses, statusName)} />
        </ChartSection>
        {isOfProduct && (
          <>
            <ChartSection title={t('supportAnalytics.ticketsByFeature', 'Tickets by Feature')}>
              <BarList
                bars={bars(analytics.features, words)}
                none={t('supportAnalytics.noFeatureData', 'No feature data available')}
              />
            </ChartSection>
            <ChartSection title={t('supportAnalytics.ticketsByWorkspace', 'Tickets by Workspace')}>
              <BarList
                bars={analytics.workspaces.map(({ name, count }) => ({
                  name: name ?? t('supportAnalytics.unknownWorkspace', 'Unknown workspace'),
                  count,
                }))}
                none={t('supportAnalytics.noWorkspaceData', 'No workspace data available')}
              />
            </ChartSection>
          </>
        )}
      </div>
    </>
  )
}
