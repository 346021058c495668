import { useQuery } from '@tanstack/react-query'
import { ListChecks } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { useSelectedApplication } from './client/useSelectedServiceToken'
import { summariseUsage } from './client/usage'
import { gatewaySettingsQuery, jobsQuery, usageQuery } from './gatewayData'
import { JobTable } from './JobTable'
import { TokenSwitcher } from './TokenSwitcher'

/** What was asked of the gateway in thirty days, the limits that hold, and the latest jobs. */
export function DashboardScreen() {
  const { t, i18n } = useTranslation('gateway')
  const application = useSelectedApplication()
  const usage = useQuery(usageQuery('day', 30, application))
  const { data: settings } = useQuery(gatewaySettingsQuery)
  const totals = usage.data && summariseUsage(usage.data)
  const write = (number: number | undefined) => number?.toLocaleString(i18n.language)
  const { limits } = settings ?? {}
  return (
    <Page title={t('nav:gatewayDashboard', 'Dashboard')} ground="sheet" scrolls={false} actions={<TokenSwitcher />}>
      <QueryView query={usage} errorTitle={t('dashboard.notLoaded', 'The figures could not be loaded')} size="panel">
        {() => (
          <FigureStrip
            figures={[
              { label: t('dashboard.requests', 'Requests, last 30 days'), value: write(totals?.totalRequests) },
              { label: t('dashboard.credits', 'Credits'), value: write(totals?.totalCredits) },
              { label: t('dashboard.tokens', 'Tokens'), value: write(totals?.totalTokens) },
              { label: t('dashboard.errors', 'Errors'), value: write(totals?.errorCount) },
            ]}
          />
        )}
      </QueryView>
      {limits && (
        <p className="px-4 pb-4 text-sm text-muted-foreground md:px-6">
          {t(
            'dashboard.limits',
            'Each workspace may use {{tokens}} tokens a day, and each person may ask {{requests}} times a minute.',
            {
              tokens: write(limits.tokensPerDay),
              requests: write(limits.requestsPerMinute),
            },
          )}
          {!settings?.isConnected &&
            ` ${t('dashboard.notConnected', 'No AI provider is connected, so answers are plain.')}`}
        </p>
      )}
      <QueryView
        query={useQuery(jobsQuery('', 20, application))}
        errorTitle={t('jobs.notLoaded', 'The jobs could not be loaded')}
        empty={<EmptyState icon={ListChecks} title={t('jobs.none', 'No requests yet')} />}
      >
        {(jobs) => <JobTable jobs={jobs} />}
      </QueryView>
    </Page>
  )
}
