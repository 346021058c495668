import { comma } from '~/packages/core/languages/comma'
import type { EventBoard } from '~/packages/core/events/socialEvents'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { dayOf, nearDay } from '~/shared/ui/days'
import { useToday } from '~/shared/ui/useToday'

/** When and where an event is: "Today from 12:00, Ovnsgata 4, Oslo". */
export function useWhen({ event_date, settings }: Pick<EventBoard, 'event_date' | 'settings'>): string {
  const { t, i18n } = useTranslation('social')
  const today = useToday()
  const parts = [settings.location]
  if (event_date) {
    const at = new Date(event_date)
    const day = nearDay(dayOf(at), i18n.language, today)
    const time = at.toLocaleTimeString(i18n.language, { timeStyle: 'short' })
    parts.unshift(t('dayFrom', '{{day}} from {{time}}', { day, time }))
  }
  return parts.filter(Boolean).join(comma())
}
