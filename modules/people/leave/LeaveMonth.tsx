import { colon } from '~/packages/core/languages/colon'
import { useQuery } from '@tanstack/react-query'
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { useMemo, useRef, useState, type ReactNode } from 'react'
import { leaveTypeLabel } from '~/modules/people/services/leaveTypes'
import { holidaysQuery } from '~/modules/people/services/hrRules'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Tooltip } from '~/shared/ui/Tooltip'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { useToday } from '~/shared/ui/useToday'
import { scrollingOf } from './longLists'
import { type Holiday, holidaysIn, recurringDays } from '~/packages/core/leave/leaveDays'
import { leaveByPerson, type LeaveRequest } from './leave'
import { leaveBetweenQuery, type LeavePerson } from './leaveData'

type Props = {
  people: LeavePerson[]
  /** Beside the name of the month. */
  actions?: ReactNode
  onOpen: (request: LeaveRequest) => void
}

const rowHeight = 36

/** The days of a month, as "2026-12-01" and so on. */
function daysOf(month: string): string[] {
  const [year = 0, number = 1] = month.split('-').map(Number)
  const count = new Date(Date.UTC(year, number, 0)).getUTCDate()
  return Array.from({ length: count }, (_, index) => `${month}-${String(index + 1).padStart(2, '0')}`)
}
const stepMonth = (month: string, by: number) => {
  const [year = 0, number = 1] = month.split('-').map(Number)
  return new Date(Date.UTC(year, number - 1 + by, 1)).toISOString().slice(0, 7)
}
const weekdayOf = (day: string) => new Date(day).getUTCDay() || 7

/** Where a month is wider than the screen it begins a little before today. */
function showToday(box: HTMLElement | null) {
  const today = box?.querySelector('[aria-current]')
  if (box && today) box.scrollLeft = today.getBoundingClientRect().left - box.getBoundingClientRect().left - 200
}

/** Who is away on which days of a month. */
export function LeaveMonth({ people, actions, onOpen }: Props) {
  const { t, i18n } = useTranslation('leave')
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const [month, setMonth] = useState(today.slice(0, 7))
  const days = daysOf(month)
  const [first = '', last = ''] = [days[0], days.at(-1)]
  const { data: requests } = useQuery(leaveBetweenQuery(workspaceId, first, last))
  const { data: holidays = [] } = useQuery(holidaysQuery(workspaceId))
  const byPerson = useMemo(() => leaveByPerson(requests ?? []), [requests])
  const rows = useRef<HTMLDivElement>(null)
  const { first: from, end, style } = useRowsInView({ scroller: rows, count: people.length, rowHeight, most: 100 })
  const columns = `minmax(120px,200px) repeat(${days.length},minmax(26px,1fr))`
  return (
    <section aria-label={t('month', 'Month')} className="min-w-0 rounded-lg border bg-card">
      <header className="flex h-11 items-center gap-1 ps-4 pe-2">
        <h2 className="flex-1 text-sm font-semibold first-letter:uppercase">
          {new Date(`${month}-01T12:00:00Z`).toLocaleDateString(i18n.language, {
            month: 'long',
            year: 'numeric',
            timeZone: 'UTC',
          })}
        </h2>
        {actions}
        {month !== today.slice(0, 7) && (
          <Button size="sm" variant="ghost" onClick={() => setMonth(today.slice(0, 7))}>
            {t('thisMonth', 'This month')}
          </Button>
        )}
        <IconButton
          icon={ChevronLeft}
          size="sm"
          label={t('monthBefore', 'Previous month')}
          onClick={() => setMonth(stepMonth(month, -1))}
        />
        <IconButton
          icon={ChevronRight}
          size="sm"
          label={t('monthAfter', 'Next month')}
          onClick={() => setMonth(stepMonth(month, 1))}
        />
      </header>
      <div ref={showToday} className={classes('rounded-b-lg border-t', scrollingOf(people.length))}>
        <div className="min-w-240">
          <div
            className="sticky top-0 z-sticky grid border-b bg-card text-center text-2xs text-muted-foreground"
            style={{ gridTemplateColumns: columns }}
          >
            <span className="sticky start-0 bg-card" />
            {days.map((day) => (
              <span
                key={day}
                aria-current={day === today ? 'date' : undefined}
                className={classes('tnum py-1.5', day === today && 'font-semibold text-primary-text')}
              >
                {Number(day.slice(8))}
              </span>
            ))}
          </div>
          <div ref={rows}>
            <div style={style}>
              {people.slice(from, end).map((person) => (
                <Row
                  key={person.employee_id}
                  person={person}
                  days={days}
                  columns={columns}
                  holidays={holidays}
                  requests={byPerson.get(person.employee_id) ?? []}
                  onOpen={onOpen}
                />
              ))}
            </div>
          </div>
        </div>
      </div>
    </section>
  )
}

type RowProps = {
  person: LeavePerson
  days: string[]
  columns: string
  holidays: Holiday[]
  requests: LeaveRequest[]
  onOpen: (request: LeaveRequest) => void
}

function Row({ person, days, columns, holidays, requests, onOpen }: RowProps) {
  const { t } = useTranslation('leave')
  const free = holidaysIn(holidays, person.country)
  const placeOf = (day: string) => Number(day.slice(8)) + 1
  const [first = '', last = ''] = [days[0], days.at(-1)]
  return (
    <div
      className="relative grid items-center border-b last:border-0"
      style={{ gridTemplateColumns: columns, height: rowHeight }}
    >
      <span className="sticky start-0 z-sticky flex h-full items-center gap-2 bg-card ps-4 pe-2 text-sm">
        <Avatar name={person.name} url={person.avatar_url} size={20} />
        <span className="truncate">{person.name}</span>
      </span>
      {days.map((day) =>
        !person.workdays.includes(weekdayOf(day)) || free.has(day) ? (
          <span key={day} aria-hidden className="row-start-1 h-full bg-muted/60" style={{ gridColumn: placeOf(day) }} />
        ) : null,
      )}
      {requests.map((request) => {
        const kind = leaveTypeLabel(request.leave_type)
        const isAsked = request.status === 'pending'
        const isHome = request.leave_type === 'wfh'
        const from = request.start_date > first ? request.start_date : first
        const until = request.end_date < last ? request.end_date : last
        const recurs = recurringDays(request)
        const single = days.filter((day) => day >= from && day <= until && recurs.includes(weekdayOf(day)))
        const spans = recurs.length > 0 ? single.map((day) => [day, day] as const) : [[from, until] as const]
        return spans.map(([start, end]) => (
          <Tooltip key={request.id + start} text={t(kind.key, kind.english)}>
            <button
              type="button"
              aria-label={`${person.name}${colon()}${t(kind.key, kind.english)}`}
              onClick={() => onOpen(request)}
              className={classes(
                'row-start-1 mx-0.5 rounded-xs',
                request.half_day ? 'h-2.5' : 'h-5',
                isAsked ? 'border border-dashed border-amber bg-amber-soft' : isHome ? 'bg-blue' : 'bg-teal',
              )}
              style={{ gridColumn: `${placeOf(start)} / ${placeOf(end) + 1}` }}
            />
          </Tooltip>
        ))
      })}
    </div>
  )
}
