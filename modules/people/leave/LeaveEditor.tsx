import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import type { JsonObject } from '~/packages/db/jsonObject'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import type { LeaveRequest } from './leave'
import { LeaveFields, timeColumns, timesOf, useTimesRules, type LeaveTimes } from './LeaveFields'
import { useLeaveRequests } from './useLeaveRequests'

/** What differs from the stored request, by its columns. */
export function changesOf(request: LeaveRequest, times: LeaveTimes): JsonObject {
  const before: JsonObject = timeColumns(timesOf(request))
  return Object.fromEntries(Object.entries(timeColumns(times)).filter(([name, value]) => value !== before[name]))
}

export function LeaveEditor({ request, onClose }: { request: LeaveRequest; onClose: () => void }) {
  const { t } = useTranslation('leave')
  const { updateLeaveRequest: update } = useLeaveRequests()
  const isOther = request.user_id !== useUserId()
  const form = useForm(() => timesOf(request), useTimesRules())
  const save = () => {
    if (!form.check()) return
    const changes = changesOf(request, form.values)
    if (Object.keys(changes).length === 0) return onClose()
    update.mutate({ requestId: request.id, changes }, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={t('editTitle', 'Change leave')}
      text={request.status === 'approved' && !isOther ? t('asksAgain', 'Changed days need approval again') : undefined}
      onClose={onClose}
      action={{ label: t('common:saveChanges', 'Save changes'), loading: update.isPending, onClick: save }}
    >
      <div className="grid gap-4 sm:grid-cols-2 sm:*:has-[textarea]:col-span-2">
        <LeaveFields form={form} isOther={isOther} />
      </div>
    </Dialog>
  )
}
