import { useQuery } from '@tanstack/react-query'
import { ExternalLink, Link2, Plus, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { reasonOf } from '~/shared/notices/reasonOf'
import { ticketsAddress } from '~/shared/tickets/ticket'
import { useConnection } from '~/shared/connections/useConnection'
import { SideCard } from '~/shared/records/SideCard'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'
import { useSupportTicketMutations } from '~/modules/support/tickets/useSupportTicketMutations'
import { useTicketRights } from '~/modules/support/tickets/useTicketRights'
import { jiraIssueQuery, jiraKeyOf } from './jira'
import { JiraDialog } from './JiraDialog'
import type { TicketDetail } from './ticketDetail'

const tones: Record<string, Tone | undefined> = { new: 'neutral', indeterminate: 'blue', done: 'green' }

/** What the developers do about a ticket. */
export function JiraCard({ ticket }: { ticket: TicketDetail }) {
  const { t } = useTranslation('support')
  const { state } = useConnection('jira', 'workspace')
  const { canEdit, canManage } = useTicketRights()
  const { update } = useSupportTicketMutations()
  const [dialog, setDialog] = useState<'create' | 'link'>()
  const key = jiraKeyOf(ticket)
  const isConnected = state === 'connected'
  const { data: issue, error } = useQuery({
    ...jiraIssueQuery(ticket.workspace_id, key ?? ''),
    enabled: key !== undefined && isConnected,
  })
  if (state === 'loading' || (!key && !(isConnected ? canEdit : canManage))) return null
  return (
    <SideCard title="Jira">
      {key && (
        <div className="flex items-start gap-2 text-sm">
          <span className="min-w-0 flex-1">
            {issue ? (
              <a href={issue.url} target="_blank" rel="noreferrer" className="hover:underline">
                <span className="font-medium">{key}</span> {issue.summary}
                <ExternalLink size={12} className="ms-1 inline text-subtle-foreground" aria-hidden />
              </a>
            ) : (
              <span className="font-medium">{key}</span>
            )}
            <span className="mt-1 block">
              {issue && <StatusBadge status={issue.state} label={issue.status} variant={tones[issue.state]} />}
              {error && <span className="text-xs text-red-text">{reasonOf(error)}</span>}
            </span>
          </span>
          {canEdit && (
            <IconButton
              icon={X}
              size="sm"
              label={t('jira.unlink', 'Remove the link to {{issue}}', { issue: key })}
              onClick={() => update.mutate({ id: ticket.id, custom_fields: { jira_issue_key: null } })}
            />
          )}
        </div>
      )}
      {!isConnected && (
        <p className="mt-1 text-sm text-muted-foreground">
          {t('jira.notConnected', 'Jira is not connected.')}{' '}
          {canManage && (
            <Link to={`${ticketsAddress}/settings/channels`} className="font-medium text-primary-text">
              {t('autoFix.connect', 'Connect')}
            </Link>
          )}
        </p>
      )}
      {!key && isConnected && (
        <div className="mt-1 flex flex-wrap gap-2">
          <Button size="sm" icon={Plus} onClick={() => setDialog('create')}>
            {t('jira.create', 'Create issue')}
          </Button>
          <Button size="sm" icon={Link2} onClick={() => setDialog('link')}>
            {t('jira.link', 'Link issue')}
          </Button>
        </div>
      )}
      {dialog && <JiraDialog ticket={ticket} isNew={dialog === 'create'} onClose={() => setDialog(undefined)} />}
    </SideCard>
  )
}
