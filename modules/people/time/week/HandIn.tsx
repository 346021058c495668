import { useMutation } from '@tanstack/react-query'
import { Send } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { StateBadge } from '~/shared/records/states'
import { Button } from '~/shared/ui/Button'
import type { Timesheet } from '~/modules/people/time/timeData'
import { timesheetStatus, timesheetStatuses } from '~/modules/people/time/timesheets'

type Props = {
  week: { from: string; to: string }
  sheet: Timesheet | undefined
  isEmpty: boolean
  /** When somebody last asked for these hours. */
  askedAt: string | null | undefined
}

/** Hands in the hours of a week, and tells what became of them. */
export function HandIn({ week, sheet, isEmpty, askedAt }: Props) {
  const { t } = useTranslation('time')
  const workspaceId = useWorkspaceId()
  const refresh = useTableRefresh()
  const send = useMutation({
    mutationFn: async () => {
      const values = { p_workspace_id: workspaceId, p_start: week.from, p_end: week.to }
      await backendClient.rpc('submit_timesheet', values).throwOnError()
    },
    onSuccess: () => refresh('timesheet_submissions'),
    meta: { failureTitle: t('notHandedIn', 'Your hours of this week could not be submitted') },
  })
  const isAsked = askedAt && (!sheet || sheet.updated_at < askedAt)
  return (
    <>
      {isAsked && (
        <p className="text-sm text-amber-text">{t('askedFor', 'You were asked to bring your hours up to date')}</p>
      )}
      {sheet?.reviewer_notes && <p className="text-sm text-muted-foreground">{sheet.reviewer_notes}</p>}
      {sheet && <StateBadge states={timesheetStatuses} state={timesheetStatus(sheet.status)} stored={sheet.status} />}
      {sheet?.status !== 'approved' && (
        <Button icon={Send} disabled={isEmpty} loading={send.isPending} onClick={() => send.mutate()}>
          {sheet ? t('handInAgain', 'Hand in again') : t('handIn', 'Hand in week')}
        </Button>
      )}
    </>
  )
}
