import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CalendarEvent } from '~/packages/core/calendar/calendarEvent'
import { useUserId } from '~/packages/core/identity/useUserId'
import { calendarEventQuery } from '~/modules/calendar/services/calendarData'
import { placeOf, type CalendarItem } from '~/modules/calendar/services/grid/calendarItems'
import { CardBeside } from './CardBeside'
import { EventCard } from './EventCard'
import type { useEventMoves } from './useEventMoves'

type Props = ReturnType<typeof useEventMoves> & {
  id: string
  items: CalendarItem[]
  isLoaded: boolean
  onEdit: (event: CalendarEvent) => void
  onClose: () => void
}

/** The event that the address names, also one that is not among the days in view. */
export function OpenedEvent({ id, items, isLoaded, onEdit, moveTo, erase, onClose }: Props) {
  const { t } = useTranslation('comms')
  const shown = items.find((item) => item.id === id)
  // Of a series the address may name the first date, and the day another one.
  const found = shown ?? items.find(({ event }) => event?.seriesId === id || event?.meetingId === id)
  const { data: event } = useQuery({
    ...calendarEventQuery(useUserId(), id.split('__')[0] ?? id),
    enabled: isLoaded && !found && /^[\da-f-]{36}(__\d+)?$/i.test(id),
  })
  const item =
    found ?? (event && { id, title: event.title, ...placeOf(event), tone: 'blue' as const, source: 'own', event })
  if (!item && event !== null) return null
  return (
    <CardBeside
      label={item?.title ?? t('calendar.event', 'Event')}
      beside={`[data-event="${item?.id}"]`}
      onClose={onClose}
    >
      {item ? (
        <EventCard
          item={item}
          onClose={onClose}
          onEdit={() => {
            onClose()
            if (item.event) onEdit(item.event)
          }}
          onDelete={() => {
            const { event: own } = item
            onClose()
            if (own) void erase(own)
          }}
          onTakeOver={(start, end) => {
            onClose()
            moveTo(item, start, end)
          }}
        />
      ) : (
        <p className="text-sm">{t('calendar.gone', 'This event no longer exists.')}</p>
      )}
    </CardBeside>
  )
}
