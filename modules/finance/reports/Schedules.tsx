import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { writeDay } from '~/shared/ui/days'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { reports } from './reports'
import { ScheduleDialog } from './ScheduleDialog'
import { deleteSchedule, type ReportSchedule, schedulesQuery } from './schedulesData'

/** Which reports are mailed by themselves. */
export function Schedules({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('reports')
  const { canAccess } = useModuleAccess()
  const canChange = canAccess('finance', 'contribute')
  const schedules = useQuery(schedulesQuery(workspaceId))
  const [isNew, setNew] = useState(false)
  return (
    <PageSection
      title={t('schedule.title', 'Schedules')}
      add={canChange ? { label: t('schedule.add', 'Add schedule'), onClick: () => setNew(true) } : undefined}
    >
      <QueryView
        query={schedules}
        size="panel"
        errorTitle={t('schedule.failed', 'The schedules could not be loaded')}
        empty={<EmptyLine>{t('schedule.none', 'Nothing is scheduled')}</EmptyLine>}
      >
        {(rows) => (
          <ul className="divide-y border-y text-sm">
            {rows.map((schedule) => (
              <Row key={schedule.id} schedule={schedule} canChange={canChange} />
            ))}
          </ul>
        )}
      </QueryView>
      {isNew && <ScheduleDialog workspaceId={workspaceId} onClose={() => setNew(false)} />}
    </PageSection>
  )
}

function Row({ schedule, canChange }: { schedule: ReportSchedule; canChange: boolean }) {
  const { t, i18n } = useTranslation('reports')
  const queryClient = useQueryClient()
  const { id, report_type, frequency, day_of_month, email_to, format, next_run_date } = schedule
  const remove = useMutation({
    mutationFn: () => deleteSchedule(id),
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['report-schedules'] }),
    meta: { failureTitle: t('schedule.notDeleted', 'The schedule could not be deleted') },
  })
  const label = reports.find(({ type }) => type === report_type)?.label
  const rhythm = frequency === 'quarterly' ? t('schedule.quarterly', 'Quarterly') : t('schedule.monthly', 'Monthly')
  const when = writeDay(next_run_date, i18n.language)
  return (
    <li className="flex min-h-12 items-center gap-3 py-1.5">
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{label ? t(label.key, label.english) : report_type}</span>
        <span className="block truncate-name text-xs text-muted-foreground">{email_to.join(comma())}</span>
      </span>
      <span className="text-end text-xs text-muted-foreground">
        <span className="block">
          {t('schedule.rhythm', '{{rhythm}}, day {{day}}, {{format}}', {
            rhythm,
            day: day_of_month.toLocaleString(i18n.language),
            format: format.toUpperCase(),
          })}
        </span>
        <span className="block">{t('schedule.next', 'Next {{when}}', { when })}</span>
      </span>
      {canChange && (
        <IconButton
          size="sm"
          icon={Trash2}
          label={t('common:delete', 'Delete')}
          disabled={remove.isPending}
          onClick={() => remove.mutate()}
        />
      )}
    </li>
  )
}
