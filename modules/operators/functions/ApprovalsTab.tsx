/*
 * Lists requests for rollbacks with function, version, asker and time, and ends each row with a
 * decision. QueryView runs the query and hands its rows to the table, which uses the same decision
 * element in its column and in the list form of a row. Settled requests get a badge, and the
 * button that approves is kept for open requests of somebody else.
 */
import { useQuery } from '@tanstack/react-query'
import { CheckCheck } from 'lucide-react'
import { ActorEmail } from '~/modules/operators/services/ActorEmail'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { functionList } from './functions'
import { approvalsQuery, type Approval } from './functionsData'
import { useApproveDeployment } from './useFunctionActions'

/** What can be done about a request, or what became of it. */
function Decision({ approval }: { approval: Approval }) {
  const { t } = useTranslation('rollout')
  // The hooks stand before the first return because React needs the same hooks in the same order
  // on each render, also when a request turns from open to settled while it is on the screen.
  const approve = useApproveDeployment()
  // A match means that the viewer asked for this rollback, so a waiting badge takes the place of
  // the button and a second person decides.
  const isOwn = useUserId() === approval.requested_by
  // The status is looked at before the asker, so that one's own request reads as approved once it
  // is deployed and not as still waiting.
  if (approval.status === 'deployed')
    return <StatusBadge status="approved" variant="green" label={t('approvals.deployed', 'Approved')} />
  if (approval.status === 'replaced')
    return <StatusBadge status="replaced" variant="neutral" label={t('approvals.replaced', 'Replaced')} />
  // Whatever is neither deployed nor replaced counts as open from here on.
  if (isOwn)
    return <StatusBadge status="pending" variant="amber" label={t('approvals.waits', 'Waits for another operator')} />
  // Many rows carry a button with the same visible word, so the spoken label adds the name of the
  // function.
  return (
    <Button
      size="sm"
      variant="primary"
      loading={approve.isPending}
      aria-label={t('approvals.approveIt', 'Approve {{name}}', { name: approval.function_slug })}
      onClick={() => approve.mutate(approval.id)}
    >
      {t('approvals.approve', 'Approve')}
    </Button>
  )
}

/** Rollbacks that a second operator has to approve. */
export function ApprovalsTab() {
  // The query gets no statuses here, while the count on the tab asks for pending ones, so the
  // count need not equal the number of rows.
  const { t } = useTranslation('rollout')
  return (
    <QueryView
      query={useQuery(approvalsQuery())}
      errorTitle={t('approvals.failed', 'Approvals could not be loaded')}
      empty={
        <EmptyState
          icon={CheckCheck}
          title={t('approvals.none', 'Nothing waits for approval')}
          text={t('approvals.noneText', 'Rollbacks that need a second operator appear here.')}
        />
      }
    >
      {(approvals) => (
        <DataTable
          label={t('functions.approvals', 'Approvals')}
          rows={approvals}
          nameOf={({ function_slug }) => function_slug}
          columns={[
            {
              id: 'function_slug',
              label: t('functions.name', 'Function'),
              width: 220,
              grow: 2,
              cell: ({ function_slug: slug }) => (
                <RecordLink name={slug} href={`${functionList.href}/${slug}`} hasMark={false} />
              ),
            },
            {
              id: 'version',
              label: t('functions.version', 'Version'),
              width: 80,
              isEnd: true,
              cell: (row) => row.version_number,
            },
            {
              id: 'by',
              label: t('approvals.by', 'Asked by'),
              width: 200,
              cell: (row) => <ActorEmail id={row.requested_by} />,
            },
            {
              id: 'at',
              label: t('approvals.at', 'Asked'),
              width: 110,
              cell: (row) => <Moment value={row.requested_at} />,
            },
            {
              id: 'decision',
              label: t('common:statusLabel', 'Status'),
              width: 210,
              stays: true,
              // Rendered as a component for each row, so each has its own mutation: approving one
              // request leaves the buttons of the others without a spinner.
              cell: (row) => <Decision approval={row} />,
            },
          ]}
          listRow={(approval) => ({
            title: approval.function_slug,
            detail: `${t('functions.version', 'Version')} ${approval.version_number}`,
            menu: <Decision approval={approval} />,
          })}
        />
      )}
    </QueryView>
  )
}
