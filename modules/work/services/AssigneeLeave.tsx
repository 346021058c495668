import { useTranslation } from 'react-i18next'
import { dateOf } from '~/shared/ui/days'
import { useAssigneeLeave } from './useAssigneeLeave'

/** Says that whoever is to do a task is away before it is due. */
export function AssigneeLeave({ userId, day }: { userId: string | null; day: string | null }) {
  const { t, i18n } = useTranslation('work')
  const [leave] = useAssigneeLeave(userId, day)
  if (!leave) return null
  const days = new Intl.DateTimeFormat(i18n.language, { month: 'short', day: 'numeric' })
  const span = days.formatRange(dateOf(leave.start_date), dateOf(leave.end_date))
  return (
    <p className="text-xs text-orange-text">
      {leave.status === 'approved'
        ? t('onLeave', 'On leave {{days}}', { days: span })
        : t('asksForLeave', 'Has asked for leave {{days}}', { days: span })}
    </p>
  )
}
