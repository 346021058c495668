import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FileText } from 'lucide-react'
import { Link, useNavigate } from 'react-router'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { useHasAi } from '~/packages/core/rights/useHasAi'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { AiAnalysis } from './AiAnalysis'
import { ReportCard } from './ReportCard'
import { reports } from './reports'
import { Schedules } from './Schedules'
import { keptReportsQuery } from './statementsData'

/** All reports there are, and those that somebody has kept. */
export function ReportsScreen() {
  const { t } = useTranslation('reports')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const hasAi = useHasAi()
  const kept = useQuery(keptReportsQuery(workspaceId))
  return (
    <Page
      title={t('nav:reports', 'Reports')}
      width="page"
      actions={
        <Button icon={FileText} onClick={() => void navigate('/finance/reports/templates')}>
          {t('template.title', 'Report templates')}
        </Button>
      }
    >
      <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
        {reports.map((report) => (
          <ReportCard key={report.type} report={report} />
        ))}
      </div>
      <div className="mt-8 grid gap-8 xl:grid-cols-2">
        <PageSection title={t('keptTitleAll', 'Saved reports')}>
          <QueryView
            query={kept}
            size="panel"
            errorTitle={t('keptFailed', 'The saved reports could not be loaded')}
            empty={
              <EmptyLine>{t('noneKept', 'Open a report and press “Save” to keep its figures as they are')}</EmptyLine>
            }
          >
            {(rows) => (
              <ul className="divide-y border-y text-sm">
                {rows.map(({ id, name, generated_at, generated_by }) => (
                  <li key={id}>
                    <Link
                      to={`/finance/reports/saved/${id}`}
                      className="flex min-h-10 items-center gap-3 hover:bg-hover"
                    >
                      <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
                      <span className="text-muted-foreground">
                        <Moment value={generated_at} />
                      </span>
                      {generated_by && <Person id={generated_by} isFaceOnly />}
                    </Link>
                  </li>
                ))}
              </ul>
            )}
          </QueryView>
        </PageSection>
        <Schedules key={workspaceId} workspaceId={workspaceId} />
        {hasAi && <AiAnalysis reportCount={kept.data?.length ?? 0} />}
      </div>
    </Page>
  )
}
