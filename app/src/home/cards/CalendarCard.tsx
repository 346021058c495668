import { useQuery } from '@tanstack/react-query'
import { CalendarDays } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { fetchHomeEvents } from './fetchHomeEvents'
import { HomeCard } from './HomeCard'
import { useHomeScope } from './useHomeScope'

const page = '/intelligence/calendar'

export function CalendarCard() {
  const { t } = useTranslation('common')
  const { workspaceId, userId, startOfToday, soon, today, enabled } = useHomeScope()
  const query = useQuery({
    queryKey: ['home-events', workspaceId, userId, today],
    queryFn: ({ signal }) => fetchHomeEvents(workspaceId, [startOfToday, soon], signal),
    enabled,
  })
  return (
    <HomeCard
      title={t('home.calendar.title', 'Calendar')}
      guard={{ appId: 'email' }}
      page={page}
      query={query}
      failure={t('home.calendar.failed', 'The calendar could not be loaded')}
      empty={{
        icon: CalendarDays,
        title: t('home.calendar.empty', 'Nothing planned for the next 30 days'),
        firstStep: t('home.calendar.first', 'Add an event'),
      }}
    />
  )
}
