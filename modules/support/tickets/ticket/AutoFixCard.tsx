import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Wrench } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { isSolved, ticketBoardQueries, ticketsAddress } from '~/shared/tickets/ticket'
import { SideCard } from '~/shared/records/SideCard'
import { Button } from '~/shared/ui/Button'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { isAutomatedErrorTicket } from '~/modules/support/tickets/automatedErrors'
import { callCiraloSubagent, ciraloSettingsQuery } from '~/modules/support/tickets/settings/autoFix/ciraloData'
import { ciraloSteps } from '~/modules/support/tickets/settings/autoFix/ciraloSteps'
import { useTicketRights } from '~/modules/support/tickets/useTicketRights'
import type { TicketDetail } from './ticketDetail'

/** Asks now and then how far the service is, until the fix is released. */
function useCiraloJobSync({ id, job }: TicketDetail, isWanted: boolean): void {
  const queryClient = useQueryClient()
  useQuery({
    queryKey: ['ciralo-subagent-sync', id],
    queryFn: async () => {
      const answer = await callCiraloSubagent('status', id)
      if (answer.ciralo_status !== job[0]?.ciralo_status) {
        const lists = ['support-ticket-detail', 'support-tickets-paginated', ...ticketBoardQueries]
        for (const list of lists) void queryClient.invalidateQueries({ queryKey: [list] })
      }
      return answer
    },
    enabled: job.length > 0 && isWanted,
    refetchInterval: 15_000,
    retry: false,
  })
}

/** An error report with the service that fixes it. */
export function AutoFixCard({ ticket }: { ticket: TicketDetail }) {
  const { t } = useTranslation('support')
  const queryClient = useQueryClient()
  const { canEdit, canManage } = useTicketRights()
  const [job] = ticket.job
  const isErrorReport = isAutomatedErrorTicket(ticket) || ticket.category === 'bug' || ticket.category === 'technical'
  const { data: settings } = useQuery({ ...ciraloSettingsQuery(ticket.workspace_id), enabled: isErrorReport || !!job })
  const isConnected = settings?.enabled === true && settings.hasKeys
  useCiraloJobSync(ticket, isConnected && job !== undefined && !['released', 'failed'].includes(job.ciralo_status))
  const handOver = useMutation({
    mutationFn: () => callCiraloSubagent('create', ticket.id),
    meta: { failureTitle: t('autoFix.notHandedOver', 'The ticket could not be handed over') },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['support-ticket-detail', ticket.id] }),
  })
  if (!settings || (!job && (!isErrorReport || isSolved(ticket)))) return null
  const step = job && ciraloSteps[job.ciralo_status]
  const canHandOver = canEdit && isConnected && !isSolved(ticket) && (!job || job.ciralo_status === 'failed')
  if (!job && !canHandOver && !canManage) return null
  return (
    <SideCard title={t('settingsPages.autoFix', 'Auto-fix')}>
      {job && (
        <p className="mt-1 text-sm">
          <StatusBadge
            status={job.ciralo_status}
            variant={step?.tone}
            label={step && t(step.label.key, step.label.english)}
          />
          {job.message && <span className="mt-1 block text-xs text-muted-foreground">{job.message}</span>}
        </p>
      )}
      {canHandOver && (
        <div className="mt-2">
          <Button size="sm" icon={Wrench} loading={handOver.isPending} onClick={() => handOver.mutate()}>
            {t('autoFix.handOver', 'Fix with Ciralo')}
          </Button>
        </div>
      )}
      {!job && !isConnected && (
        <p className="mt-1 text-sm text-muted-foreground">
          {t('autoFix.notConnected', 'Ciralo is not connected.')}{' '}
          <Link to={`${ticketsAddress}/settings/auto-fix`} className="font-medium text-primary-text">
            {t('autoFix.connect', 'Connect')}
          </Link>
        </p>
      )}
    </SideCard>
  )
}
