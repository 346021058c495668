import { useQueryClient } from '@tanstack/react-query'
import { SearchX } from 'lucide-react'
import { useContext, useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useParams } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ApprovalActionPanel } from '~/shared/flow/approvals/ApprovalActionPanel'
import { ApprovalComments } from '~/shared/flow/approvals/ApprovalComments'
import { ApprovalMessage } from '~/shared/flow/approvals/ApprovalMessage'
import { ApprovalRequestDetails } from '~/shared/flow/approvals/ApprovalRequestDetails'
import { approvalSubject } from '~/shared/flow/approvals/approvals'
import { ApprovalContextPreview } from '~/shared/flow/approvals/previews/ApprovalContextPreview'
import { useApprovalById } from '~/shared/flow/approvals/useApprovalById'
import { rememberRecord } from '~/shared/nav/recentRecords'
import { RecordSteps } from '~/shared/records/RecordSteps'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { PageStart } from '~/shared/ui/pageStart'
import { QueryView } from '~/shared/ui/QueryView'
import { useFocusOnArrival } from '~/shared/ui/useFocusOnArrival'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { approvalList } from './approvalList'
import { approvalsPageQuery } from './inboxData'

/** One approval: the thing itself, who asks and why, and the answer. */
export function ApprovalScreen() {
  const { t } = useTranslation('common')
  const { id = '' } = useParams()
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const hasSide = useMatchMedia('(min-width: 64rem)')
  const query = useApprovalById(id)
  const name = query.data && approvalSubject(query.data)
  const title = name ?? t('approval.one', 'Approval')
  usePageTitle(title)
  useEffect(() => {
    if (name) rememberRecord(workspaceId, { kind: 'approval', id, name })
  }, [workspaceId, id, name])
  return (
    <main
      {...useFocusOnArrival()}
      className="flex min-h-0 min-w-0 flex-1 flex-col bg-card outline-none [--ground:hsl(var(--card))]"
    >
      <header className="shrink-0 border-b px-4 pt-3 pb-4 md:px-6">
        <div className="flex h-8 items-center gap-1.5 text-sm text-muted-foreground">
          {useContext(PageStart)}
          <RecordSteps
            list={approvalList}
            id={id}
            readPage={(state) => queryClient.fetchQuery(approvalsPageQuery(workspaceId, state))}
          />
        </div>
        <h1 className="heading mt-1 text-xl wrap-anywhere md:text-2xl">{title}</h1>
      </header>
      <QueryView query={query} errorTitle={t('approval.failed', 'The approval could not be loaded')}>
        {(approval) =>
          approval ? (
            <div key={id} className="flex min-h-0 flex-1 flex-col lg:flex-row">
              <div className="min-h-0 flex-1 overflow-y-auto px-4 py-5 md:px-6">
                <div className="mx-auto max-w-read">
                  <ApprovalContextPreview approval={approval} canAct={approval.canDecide} />
                  <ApprovalMessage approval={approval} />
                  {!hasSide && <ApprovalRequestDetails approval={approval} />}
                  <ApprovalComments approval={approval} />
                </div>
              </div>
              <aside className="shrink-0 border-t bg-background lg:flex lg:w-panel lg:flex-col lg:overflow-y-auto lg:border-s lg:border-t-0">
                {hasSide && (
                  <div className="px-5 py-5">
                    <ApprovalRequestDetails approval={approval} />
                  </div>
                )}
                {approval.canDecide && (
                  <div className="px-4 py-3 lg:border-t lg:px-5 lg:py-4">
                    <ApprovalActionPanel approval={approval} />
                  </div>
                )}
              </aside>
            </div>
          ) : (
            <EmptyState
              icon={SearchX}
              title={t('approval.gone', 'This approval is not here')}
              text={t('approval.goneWhy', 'It was deleted, or it is not open to you')}
              actions={
                <Button onClick={() => void navigate(approvalList.href)}>
                  {t('approval.toList', 'All approvals')}
                </Button>
              }
            />
          )
        }
      </QueryView>
    </main>
  )
}
