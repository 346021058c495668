import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ticketFiguresQuery } from './healthData'
import { PendingActionsList } from './PendingActionsList'

/** What to do next, and what customers wait for. A sheet has its title already. */
export function HealthAside({ isInSheet = false }: { isInSheet?: boolean }) {
  const { t } = useTranslation('health')
  const canSeeTickets = useModuleAccess().canAccess('support', 'view')
  return (
    <>
      <section aria-label={t('nextSteps', 'Next steps')} className="px-5 py-4">
        {!isInSheet && <h2 className="mb-2 text-sm font-semibold">{t('nextSteps', 'Next steps')}</h2>}
        <PendingActionsList />
      </section>
      {canSeeTickets && <TicketFigures />}
    </>
  )
}

function TicketFigures() {
  const { t, i18n } = useTranslation('health')
  const { data, isError } = useQuery(ticketFiguresQuery(useWorkspaceId()))
  const tickets = data?.[0]
  const figures: [label: string, count: number | undefined][] = [
    [t('tickets.open', 'Open tickets'), tickets?.all_open],
    [t('tickets.urgent', 'Urgent'), tickets?.urgent],
    [t('tickets.high', 'High priority'), tickets?.high],
    [t('tickets.solved', 'Solved'), tickets && tickets.resolved + tickets.closed],
  ]
  return (
    <section aria-label={t('tickets.title', 'Support')} className="border-t px-5 py-4">
      <h2 className="mb-1 text-sm font-semibold">{t('tickets.title', 'Support')}</h2>
      <dl className="text-sm">
        {figures.map(([label, count]) => (
          <div key={label} className="flex h-8 items-center justify-between">
            <dt className="text-muted-foreground">{label}</dt>
            <dd className="tnum font-medium">{isError ? '—' : (count?.toLocaleString(i18n.language) ?? '–')}</dd>
          </div>
        ))}
      </dl>
    </section>
  )
}
