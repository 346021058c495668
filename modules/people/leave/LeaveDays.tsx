import { comma } from '~/packages/core/languages/comma'
import { writeWeekdays } from '~/modules/people/services/weekdays'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeDay } from '~/shared/ui/days'
import { recurringDays } from '~/packages/core/leave/leaveDays'
import { halfDayLabel, type LeaveRequest } from './leave'

/** "Dec 24, 2026 – Jan 2, 2027", with the part of the day where it is only one. */
export function LeaveDays({ request }: { request: LeaveRequest }) {
  const { t, i18n } = useTranslation('leave')
  const { start_date, end_date } = request
  const part = halfDayLabel(request, (key, english) => t(key, english), i18n.language)
  const days = [...new Set([start_date, end_date])].map((day) => writeDay(day, i18n.language)).join(' – ')
  const weekdays = writeWeekdays(recurringDays(request), i18n.language)
  const recurs = weekdays && t('eachWeek', 'every {{weekdays}}', { weekdays })
  return <span className="tnum">{[days, recurs, part].filter(Boolean).join(comma())}</span>
}
