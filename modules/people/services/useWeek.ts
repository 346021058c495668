import { useSearchParams } from 'react-router'
import { addDays, isDay, mondayOf } from '~/shared/ui/days'
import { useToday } from '~/shared/ui/useToday'

/** The week in the address, or this one. */
export function useWeek() {
  const [params, setParams] = useSearchParams()
  const today = useToday()
  const asked = params.get('week') ?? ''
  const current = mondayOf(today)
  const from = mondayOf(isDay(asked) ? asked : today)
  const days = Array.from({ length: 7 }, (_, index) => addDays(from, index))
  const go = (day: string) => {
    const next = new URLSearchParams(params)
    const week = mondayOf(day)
    if (week === current) next.delete('week')
    else next.set('week', week)
    setParams(next, { replace: true })
  }
  return {
    from,
    to: addDays(from, 6),
    days,
    /** The day that a link names, or today where it is in view, else Monday. */
    firstDay: isDay(asked) && asked !== from ? asked : from === current ? today : from,
    isCurrent: from === current,
    step: (by: number) => go(addDays(from, by * 7)),
    go,
  }
}
