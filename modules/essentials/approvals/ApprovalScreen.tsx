import { useQueryClient } from '@tanstack/react-query'
import { useParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ApprovalActionPanel } from '~/shared/flow/approvals/ApprovalActionPanel'
import { ApprovalComments } from '~/shared/flow/approvals/ApprovalComments'
import { ApprovalMessage } from '~/shared/flow/approvals/ApprovalMessage'
import { ApprovalRequestDetails } from '~/shared/flow/approvals/ApprovalRequestDetails'
import { approvalSubject } from '~/shared/flow/approvals/approvals'
import { ApprovalContextPreview } from '~/shared/flow/approvals/previews/ApprovalContextPreview'
import { useApprovalById } from '~/shared/flow/approvals/useApprovalById'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { approvalList } from './approvalList'
import { approvalsPageQuery } from './inboxData'

/** One approval: the thing itself, who asks and why, and the answer, which stays in reach. */
export function ApprovalScreen() {
  const { t } = useTranslation('common')
  const { id = '' } = useParams()
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  return (
    <RecordView
      query={useApprovalById(id)}
      failed={t('approval.failed', 'The approval could not be loaded')}
      missing={t('approval.gone', 'This approval is not here')}
      list={approvalList}
    >
      {(approval) => (
        <RecordPage
          key={id}
          kind="approval"
          id={id}
          title={approvalSubject(approval)}
          list={approvalList}
          readPage={(state) => queryClient.fetchQuery(approvalsPageQuery(workspaceId, state))}
          details={<ApprovalRequestDetails approval={approval} />}
        >
          <ApprovalContextPreview approval={approval} canAct={approval.canDecide} />
          <ApprovalMessage approval={approval} />
          <ApprovalComments approval={approval} />
          {approval.canDecide && (
            <div className="sticky bottom-0 z-sticky mt-5 -mb-5 border-t bg-card py-3">
              <ApprovalActionPanel approval={approval} />
            </div>
          )}
        </RecordPage>
      )}
    </RecordView>
  )
}
