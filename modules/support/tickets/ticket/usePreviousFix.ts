import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import type { TicketDetail } from './ticketDetail'

/** The earlier ticket with which the same error was fixed before. */
export function usePreviousFix(ticket: TicketDetail) {
  const { error_fingerprint } = jsonObject(ticket.custom_fields)
  const fingerprint = typeof error_fingerprint === 'string' ? error_fingerprint : ''
  const { data = null } = useQuery({
    queryKey: ['previous-fix', ticket.id, fingerprint],
    queryFn: async ({ signal }) => {
      const fixed = backendClient
        .from('hub_support_tickets')
        .select('id, ticket_number, resolved_at, jobs:support_ciralo_jobs!inner(updated_at)')
        .eq('workspace_id', ticket.workspace_id)
        .eq('custom_fields->>error_fingerprint', fingerprint)
        .eq('jobs.ciralo_status', 'released')
        .neq('id', ticket.id)
        .order('created_at', { ascending: false })
        .limit(50)
      const { data: found } = await fixed.abortSignal(signal).throwOnError()
      const latest = (jobs: { updated_at: string }[]) =>
        jobs
          .map(({ updated_at }) => updated_at)
          .toSorted()
          .at(-1) ?? ''
      const [fix] = found.toSorted((a, b) => latest(b.jobs).localeCompare(latest(a.jobs)))
      return fix ? { ticket_id: fix.id, ticket_number: fix.ticket_number, resolved_at: fix.resolved_at } : null
    },
    enabled: fingerprint !== '',
    staleTime: 60_000,
  })
  return data
}
