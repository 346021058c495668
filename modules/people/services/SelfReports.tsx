import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { Person } from '~/shared/people/Person'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { writeDay } from '~/shared/ui/days'

const reportsQuery = (workspaceId: string, employeeId: string | undefined) =>
  backendQuery(['self-reports', workspaceId, employeeId ?? 'all'], () => {
    const found = backendClient
      .from('employee_improvement_reports')
      .select('id, user_id, suggested_title, period_start, period_end')
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false })
      .limit(100)
    return employeeId ? found.eq('employee_id', employeeId) : found
  })

/** Saved self-reports: those of one person, or the reader's own with those of everybody below them. HR sees all. */
export function SelfReports({ employeeId }: { employeeId?: string }) {
  const { t, i18n } = useTranslation('time')
  const { data: reports = [] } = useQuery(reportsQuery(useWorkspaceId(), employeeId))
  if (reports.length === 0) return null
  return (
    <div className="my-6">
      <Card title={t('selfReports', 'Self-reports')} count={reports.length}>
        <ul className="pb-2">
          {reports.map(({ id, user_id, suggested_title, period_start, period_end }) => (
            <CardRow key={id} href={`/hr/time/self-report/${id}`}>
              <span className="min-w-0 flex-1 truncate">
                {employeeId ? (suggested_title ?? t('selfReport', 'Self-report')) : <Person id={user_id} />}
              </span>
              <span className="text-muted-foreground">
                {writeDay(period_start, i18n.language)} – {writeDay(period_end, i18n.language)}
              </span>
            </CardRow>
          ))}
        </ul>
      </Card>
    </div>
  )
}
