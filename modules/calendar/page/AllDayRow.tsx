import { MapPin } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { writeDay } from '~/shared/ui/days'
import { layoutLines, type CalendarItem, type GridActions } from '~/modules/calendar/services/grid/calendarItems'
import { droppedOnDay, heldOnDay } from '~/modules/calendar/services/grid/dayDrag'
import { itemLook, useItemLabel } from '~/modules/calendar/services/grid/EventBox'

type Props = Pick<GridActions, 'onMove'> & {
  days: string[]
  /** Those that take whole days. */
  items: CalendarItem[]
  columns: string
  onCreate: (day: string) => void
  onDay: (day: string) => void
}

const shownLines = 3

/** What lies above the hours: whole days, long events, and where people are. */
export function AllDayRow({ days, items, columns, onCreate, onMove, onDay }: Props) {
  const { t, i18n } = useTranslation('comms')
  const labelOf = useItemLabel()
  const [first = '', last = ''] = [days[0], days.at(-1)]
  const lines = layoutLines(items)
  const most = days.length === 1 ? Infinity : shownLines
  const lineOf = ({ id }: CalendarItem) => lines.get(id) ?? 0
  const itemsOn = (day: string) => items.filter((item) => item.first <= day && day <= item.last)
  const hidden = days.map((day) => itemsOn(day).filter((item) => lineOf(item) >= most).length)
  const count = Math.min(Math.max(...lines.values(), 0) + 1, most)
  return (
    // What is pressed inside are buttons.
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions
    <div
      {...droppedOnDay(items, onMove)}
      style={{ gridTemplateColumns: columns, gridTemplateRows: `repeat(${count}, 1.375rem)` }}
      className="grid gap-y-px pb-1"
    >
      <span className="row-start-1 self-center pe-2 text-end text-2xs leading-none text-subtle-foreground">
        {t('calendar.allDay', 'All day')}
      </span>
      {days.map((day, at) => {
        const place = { 'data-free': day, style: { gridColumn: at + 2, gridRow: `1 / span ${count}` } }
        // Nothing is left to press where each line is taken.
        if (itemsOn(day).length >= count) return <span key={day} {...place} />
        return (
          <button
            key={day}
            type="button"
            {...place}
            tabIndex={-1}
            aria-label={t('calendar.newOn', 'New event on {{day}}', { day: writeDay(day, i18n.language) })}
            onClick={() => onCreate(day)}
          />
        )
      })}
      {items
        .filter((item) => lineOf(item) < most)
        .map((item) => {
          const from = item.first < first ? 0 : days.indexOf(item.first)
          const to = item.last > last ? days.length - 1 : days.indexOf(item.last)
          const label = labelOf(item)
          return (
            <button
              key={item.id}
              type="button"
              data-event={item.id}
              {...heldOnDay(item)}
              title={label}
              style={{ gridColumn: `${from + 2} / ${to + 3}`, gridRow: lineOf(item) + 1 }}
              className={classes(
                'mx-0.5 flex min-w-0 items-center gap-1 border px-1.5 text-xs font-medium',
                itemLook(item),
                item.first >= first && 'rounded-s-sm',
                item.last <= last && 'rounded-e-sm',
              )}
            >
              {item.isPlace && <MapPin size={12} className="shrink-0" aria-hidden />}
              <span className="sr-only">{label}</span>
              <span aria-hidden className="truncate-title">
                {item.title}
              </span>
            </button>
          )
        })}
      {days.map((day, at) =>
        hidden[at] ? (
          <button
            key={day}
            type="button"
            onClick={() => onDay(day)}
            style={{ gridColumn: at + 2, gridRow: count + 1 }}
            className="mx-0.5 truncate rounded-sm px-1.5 text-start text-2xs text-muted-foreground hover:bg-hover"
          >
            {t('calendar.more', '{{count}} more', { count: hidden[at] })}
          </button>
        ) : null,
      )}
    </div>
  )
}
