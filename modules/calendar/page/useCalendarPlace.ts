import { useSearchParams } from 'react-router'
import { addDays, dateOf, dayOf, firstWeekday } from '~/shared/ui/days'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { useToday } from '~/shared/ui/useToday'
import { useTranslation } from 'react-i18next'
import { daysInView, type CalendarView } from './calendarItems'

type Address = { date?: string; until?: string; view?: CalendarView; event?: string; invite?: string }

const views: CalendarView[] = ['day', 'week', 'month', 'range', 'agenda']
const isDay = (text: string | null) =>
  text !== null && /^\d{4}-\d{2}-\d{2}$/.test(text) && !Number.isNaN(Date.parse(text))

/** Which days are in view, as the address says it: the week of today without one, and on phones the day. */
export function useCalendarPlace() {
  const { i18n } = useTranslation()
  const [address, setAddress] = useSearchParams()
  const isPhone = useIsMobile()
  const today = useToday()
  const asked = address.get('date')
  const date = isDay(asked) ? asked! : today
  const until = isDay(address.get('until')) ? address.get('until')! : undefined
  const wanted = views.find((one) => one === address.get('view'))
  const view = wanted ?? (isPhone ? 'day' : 'week')
  const days = daysInView(view, date, until, firstWeekday(i18n.language))

  const go = (changes: Address, { replace = false } = {}) =>
    setAddress(
      (now) => {
        const next = new URLSearchParams(now)
        for (const [name, value] of Object.entries(changes)) {
          if (value) next.set(name, value)
          else next.delete(name)
        }
        return next
      },
      { replace },
    )
  /** The days before or after these. */
  const turn = (direction: 1 | -1) => {
    const from = dateOf(date)
    const length = days.length * direction
    // From the first of a month, as not every month has a 31st.
    if (view === 'month') return go({ date: dayOf(new Date(from.getFullYear(), from.getMonth() + direction, 1)) })
    go({ date: addDays(date, length), until: view === 'range' && until ? addDays(until, length) : undefined })
  }
  return { date, until, view, days, today, eventId: address.get('event') ?? undefined, go, turn, isPhone }
}

export type CalendarPlace = ReturnType<typeof useCalendarPlace>
