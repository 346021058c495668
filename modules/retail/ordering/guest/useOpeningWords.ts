import { dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { openingState } from '~/packages/core/ordering/openingHours'
import type { OpenedMenu } from './orderingData'
import { useVenueNow } from './useVenueNow'

/** "Open until 18:00", "Open all day", or when ordering begins, by the clock of the venue. */
export function useOpeningWords({ opening_hours, zone, ahead }: OpenedMenu): { isOpen: boolean; text: string } {
  const { t, i18n } = useTranslation('guests')
  const now = useVenueNow(ahead)
  const state = openingState(opening_hours, now, zone)
  const write = (moment: Date, options: Intl.DateTimeFormatOptions) =>
    moment.toLocaleString(i18n.language, { ...options, timeZone: zone })
  const clock = { hour: 'numeric', minute: '2-digit' } as const
  if (state.isOpen) {
    if (state.until.getTime() - now.getTime() > 24 * 3_600_000)
      return { isOpen: true, text: t('openAllDay', 'Open all day') }
    return { isOpen: true, text: t('openUntil', 'Open until {{time}}', { time: write(state.until, clock) }) }
  }
  if (!state.opens) return { isOpen: false, text: t('closed', 'Closed') }
  const isToday = dateToZonedWallTime(state.opens, zone).date === dateToZonedWallTime(now, zone).date
  const time = write(state.opens, isToday ? clock : { weekday: 'long', ...clock })
  return { isOpen: false, text: t('opens', 'Closed. Ordering begins {{time}}', { time }) }
}
