import { useQuery } from '@tanstack/react-query'
import { Layers2, ScanSearch } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { SimilarTicketsBadge } from '~/modules/support/tickets/SimilarTicketsBadge'
import { PriorityMark } from '~/modules/support/tickets/TicketMarks'
import { useTicketRights } from '~/modules/support/tickets/useTicketRights'
import { groupAddress, ticketGroupsQuery, type TicketGroup } from './ticketGroups'
import { useRunTicketGrouping } from './useTicketGroups'

/** What several customers report, the most urgent first. */
export function GroupsList() {
  const { t } = useTranslation('support')
  const groups = useQuery(ticketGroupsQuery(useWorkspaceId()))
  const { canEdit } = useTicketRights()
  const find = useRunTicketGrouping()
  const findSimilar = canEdit && (
    <Button icon={ScanSearch} loading={find.isPending} onClick={() => find.mutate(undefined)}>
      {t('similar.find', 'Find similar')}
    </Button>
  )
  const badge = ({ ticket_count, escalated_priority, is_workspace_warning }: TicketGroup) => (
    <SimilarTicketsBadge
      groupCount={ticket_count}
      escalatedPriority={escalated_priority}
      isWarning={is_workspace_warning}
    />
  )
  const columns: TableColumn<TicketGroup>[] = [
    {
      id: 'subject',
      label: t('ticketBoard.subject', 'Subject'),
      width: 280,
      grow: 3,
      cell: ({ id, subject, escalated_priority }) => (
        <span className="flex min-w-0 items-center gap-2">
          <PriorityMark priority={escalated_priority} />
          <span className="min-w-0 font-medium">
            <RecordLink name={subject} href={groupAddress(id)} hasMark={false} />
          </span>
        </span>
      ),
    },
    { id: 'tickets', label: t('title', 'Tickets'), width: 130, grow: 0, stays: true, cell: badge },
    {
      id: 'status',
      label: t('statusLabel', 'Status'),
      width: 120,
      grow: 0,
      cell: ({ status }) => <StatusBadge status={status === 'active' ? 'open' : status} />,
    },
    {
      id: 'changed',
      label: t('similar.changed', 'Last changed'),
      width: 120,
      grow: 0,
      cell: ({ updated_at }) => <Day value={updated_at} />,
    },
  ]
  return (
    <QueryView
      query={groups}
      errorTitle={t('similar.failed', 'The groups could not be loaded')}
      empty={
        <EmptyState
          icon={Layers2}
          title={t('similar.none', 'No groups')}
          text={t('similar.noneText', 'Tickets that report the same problem are grouped here')}
          actions={findSimilar}
        />
      }
    >
      {(all) => (
        <>
          {findSimilar && <div className="shrink-0 px-4 py-2 md:px-6">{findSimilar}</div>}
          <DataTable
            label={t('similar.groups', 'Groups')}
            rows={all}
            columns={columns}
            nameOf={({ subject }) => subject}
            listRow={(group) => ({
              href: groupAddress(group.id),
              title: group.subject,
              detail: <Day value={group.updated_at} />,
              badge: badge(group),
            })}
          />
        </>
      )}
    </QueryView>
  )
}
