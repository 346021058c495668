import { ArrowUpRight, SearchX } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { ApprovalActionPanel } from './ApprovalActionPanel'
import { ApprovalComments } from './ApprovalComments'
import { ApprovalMessage } from './ApprovalMessage'
import { ApprovalRequestDetails } from './ApprovalRequestDetails'
import { approvalAddress, approvalSubject } from './approvals'
import { ApprovalContextPreview } from './previews/ApprovalContextPreview'
import { useApprovalById } from './useApprovalById'

/** An approval beside the list that one is on. */
export function ApprovalSheet({ id, onClose }: { id: string; onClose: () => void }) {
  const { t } = useTranslation('common')
  const navigate = useNavigate()
  const query = useApprovalById(id)
  const approval = query.data
  return (
    <Sheet
      title={approval ? approvalSubject(approval) : t('approval.one', 'Approval')}
      isModal={false}
      onClose={onClose}
      actions={
        <IconButton
          icon={ArrowUpRight}
          label={t('approval.openPage', 'Open the page')}
          onClick={() => void navigate(approvalAddress(id))}
        />
      }
      footer={approval?.canDecide && <ApprovalActionPanel key={id} approval={approval} />}
    >
      <QueryView query={query} size="panel" errorTitle={t('approval.failed', 'The approval could not be loaded')}>
        {(found) =>
          found ? (
            <div className="p-4">
              <ApprovalContextPreview approval={found} canAct={found.canDecide} />
              <ApprovalMessage approval={found} />
              <ApprovalRequestDetails approval={found} />
              <ApprovalComments key={id} approval={found} />
            </div>
          ) : (
            <EmptyState
              icon={SearchX}
              size="panel"
              title={t('approval.gone', 'This approval is not here')}
              text={t('approval.goneWhy', 'It was deleted, or it is not open to you')}
            />
          )
        }
      </QueryView>
    </Sheet>
  )
}
