import { useMutation, useQuery } from '@tanstack/react-query'
import { Download, Stamp } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { ApprovalType } from '~/shared/flow/approvals/ApprovalType'
import { approvalAddress, approvalSubject } from '~/shared/flow/approvals/approvals'
import { openApprovalCountQuery } from '~/shared/flow/approvals/approvalsData'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { showToast } from '~/shared/ui/showToast'
import { StatusPills } from '~/shared/ui/StatusPills'
import { approvalColumns, ApprovalStatus } from './approvalColumns'
import { approvalList, approvalViewOf, approvalViews, type ApprovalView } from './approvalList'
import { exportApprovalsCsv } from './exportApprovalsCsv'
import { approvalsPageQuery, readAllApprovals } from './inboxData'

/** What colleagues want to do and may not without a yes. */
export function ApprovalsScreen() {
  const { t } = useTranslation('essentials')
  const workspaceId = useWorkspaceId()
  const control = useRecordList(approvalList)
  const { state, change } = control
  const { show, ...filters } = state.filters
  const view = approvalViewOf(show)
  const page = useQuery(approvalsPageQuery(workspaceId, state))
  const { data: waiting } = useQuery(openApprovalCountQuery(workspaceId))
  const isNarrowed = state.search !== '' || Object.keys(filters).length > 0
  const look = (next: ApprovalView) => change({ filters: next === 'waiting' ? filters : { ...filters, show: [next] } })

  const save = useMutation({
    mutationFn: async () => {
      const approvals = await readAllApprovals(workspaceId, state)
      if (approvals.length > 0) await exportApprovalsCsv(approvals)
      return approvals.length
    },
    onSuccess: (count) =>
      showToast(
        count > 0
          ? {
              title: t('approvalsInbox.exportDone', 'Exported {{count}} approvals', {
                count,
                defaultValue_one: 'Exported 1 approval',
              }),
            }
          : {
              kind: 'info',
              title: t('approvalsInbox.exportEmpty', 'Nothing to export with the current filters'),
            },
      ),
    meta: { failureTitle: t('approvals.notExported', 'The approvals could not be exported') },
  })

  const empty = {
    waiting: t('approvals.empty', 'Nothing is waiting for your approval'),
    open: t('approvals.noneOpen', 'No approval is open'),
    decided: t('approvals.noneDecided', 'Nothing has been decided yet'),
    all: t('approvals.none', 'No approvals yet'),
  }
  return (
    <Page
      title={t('approvals.title', 'Approvals')}
      ground="sheet"
      scrolls={false}
      actions={
        <IconButton
          icon={Download}
          label={t('approvals.export', 'Save as CSV')}
          disabled={save.isPending}
          onClick={() => save.mutate()}
        />
      }
    >
      <StatusPills
        label={t('approvals.show', 'Show')}
        pills={approvalViews.map(({ id, label, icon, tone }) => ({
          value: id,
          label: t(label.key, label.english),
          icon,
          tone,
        }))}
        value={view}
        onChange={look}
        counts={{ waiting }}
      />
      <ListBar
        control={control}
        searchLabel={t('approvals.search', 'Search approvals')}
        columns={approvalColumns}
        without={['show']}
      />
      <RecordTable
        control={{ ...control, isNarrowed, clear: () => change({ search: '', filters: show ? { show } : {} }) }}
        query={page}
        columns={approvalColumns}
        label={t('approvals.title', 'Approvals')}
        nameOf={approvalSubject}
        listRow={(approval) => ({
          href: approvalAddress(approval.id),
          title: approvalSubject(approval),
          detail: (
            <span className="flex items-center gap-2">
              <Person id={approval.requested_by} />
              <span className="min-w-0 truncate">
                <ApprovalType type={approval.approval_type} />
              </span>
            </span>
          ),
          badge: <ApprovalStatus approval={approval} />,
        })}
        empty={
          <EmptyState
            icon={Stamp}
            title={empty[view]}
            text={t(
              'approvals.use',
              'Requests come from files, designs and tasks that need a yes, and from your automations',
            )}
          />
        }
        noMatch={t('approvals.noMatch', 'No approvals match')}
        failed={t('approvals.couldNotLoad', 'Approvals could not be loaded')}
      />
    </Page>
  )
}
