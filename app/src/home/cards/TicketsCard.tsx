import { useQuery } from '@tanstack/react-query'
import { LifeBuoy } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { fetchHomeTickets } from './fetchHomeTickets'
import { HomeCard } from './HomeCard'
import { useHomeScope } from './useHomeScope'
import { useLinkedRows } from './useLinkedRows'

export function TicketsCard() {
  const { t } = useTranslation('common')
  const { workspaceId, enabled } = useHomeScope()
  const withLinks = useLinkedRows('ticket')
  const query = useQuery({
    queryKey: ['home-tickets', workspaceId],
    queryFn: ({ signal, queryKey }) =>
      keepForOffline(`home-tickets:${workspaceId}`, queryKey, fetchHomeTickets(workspaceId, signal)),
    select: withLinks,
    enabled,
  })
  return (
    <HomeCard
      title={t('home.tickets.title', 'Tickets')}
      guard={{ appId: 'support', permission: 'support' }}
      page="/customers/support"
      query={query}
      failure={t('home.tickets.failed', 'Tickets could not be loaded')}
      empty={{
        icon: LifeBuoy,
        title: t('home.tickets.empty', 'No customer is waiting for an answer'),
        firstStep: t('home.tickets.first', 'Open a ticket'),
      }}
    />
  )
}
