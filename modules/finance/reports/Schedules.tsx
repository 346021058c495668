import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { reports } from './reports'
import { ScheduleDialog } from './ScheduleDialog'
import { readSchedules, writeSchedules, type ReportSchedule } from './schedules'

/** Drawn anew for another company. */
export function Schedules({ workspaceId }: { workspaceId: string }) {
  const { t, i18n } = useTranslation('reports')
  const owner = { userId: useUserId(), workspaceId }
  const [schedules, setSchedules] = useState(() => readSchedules(owner))
  const [isNew, setNew] = useState(false)
  const change = (next: ReportSchedule[]) => {
    const isKept = writeSchedules(owner, next)
    if (isKept) setSchedules(next)
    else showToast({ kind: 'error', title: t('schedule.notSaved', 'This browser does not let pages store anything') })
    return isKept
  }
  const rhythms = {
    monthly: t('schedule.monthly', 'Monthly'),
    quarterly: t('schedule.quarterly', 'Quarterly'),
  } as Record<string, string>
  return (
    <PageSection
      title={t('schedule.title', 'Schedules')}
      add={{ label: t('schedule.add', 'Add schedule'), onClick: () => setNew(true) }}
    >
      <EmptyLine>{t('schedule.here', 'They stay on this device. Nothing is sent by itself yet.')}</EmptyLine>
      {schedules.length > 0 && (
        <ul className="mt-2 divide-y border-y text-sm">
          {schedules.map(({ id, reportType, frequency, dayOfMonth, emailTo, format }) => {
            const label = reports.find(({ type }) => type === reportType)?.label
            return (
              <li key={id} className="flex min-h-10 items-center gap-3">
                <span className="min-w-0 flex-1 truncate">
                  <span className="font-medium">{label ? t(label.key, label.english) : reportType}</span>{' '}
                  <span className="text-muted-foreground">{emailTo}</span>
                </span>
                <span className="text-muted-foreground">
                  {t('schedule.rhythm', '{{rhythm}}, day {{day}}, {{format}}', {
                    rhythm: rhythms[frequency] ?? frequency,
                    day: dayOfMonth.toLocaleString(i18n.language),
                    format: format.toUpperCase(),
                  })}
                </span>
                <IconButton
                  size="sm"
                  icon={Trash2}
                  label={t('common:delete', 'Delete')}
                  onClick={() => change(schedules.filter((one) => one.id !== id))}
                />
              </li>
            )
          })}
        </ul>
      )}
      {isNew && (
        <ScheduleDialog onSave={(schedule) => change([...schedules, schedule])} onClose={() => setNew(false)} />
      )}
    </PageSection>
  )
}
