import { isLate } from '~/modules/people/safety/safety'
import type { SafetyAction } from '~/modules/people/safety/safetyData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useNow } from '~/shared/ui/useNow'

/** Whether something is put right, still to do, or late. */
export function ActionBadge({ action }: { action: SafetyAction }) {
  const { t } = useTranslation('safety')
  const now = useNow()
  const isDone = action.status === 'done'
  return (
    <StatusBadge
      status={isDone ? 'completed' : isLate(action, now) ? 'overdue' : 'open'}
      {...(isDone && { variant: 'green', label: t('result.done', 'Done') })}
    />
  )
}
