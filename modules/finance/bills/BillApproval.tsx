import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import { supplierOf } from '~/modules/finance/services/bills/bills'
import { financeApproversQuery, proposedApprovers } from '~/modules/finance/services/financeApprovers'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { readApprovalByEntity } from '~/shared/flow/approvals/approvalByEntity'
import { approvalAddress, isOpenApproval } from '~/shared/flow/approvals/approvals'
import { ApprovalStatusChip } from '~/shared/flow/approvals/ApprovalStatusChip'
import { PendingApprovalDialog } from '~/shared/flow/approvals/PendingApprovalDialog'
import { RequestApprovalDialog } from '~/shared/flow/approvals/RequestApprovalDialog'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import type { WholeBill } from './billsData'

/** What became of the latest question about a bill. */
const useBillApproval = (billId: string) => {
  const workspaceId = useWorkspaceId()
  return useQuery({
    // Whatever changes approvals asks again.
    queryKey: ['workflow-approval-by-id', 'bill', workspaceId, billId],
    queryFn: () => readApprovalByEntity('bill', billId, workspaceId),
    enabled: workspaceId !== '',
  })
}

/** Asks colleagues whether a bill may be paid, once at a time. Those whom the finance settings name are proposed. */
export function AskForBill({ bill, onClose }: { bill: WholeBill; onClose: () => void }) {
  const { t } = useTranslation('bills')
  const userId = useUserId()
  const { members, isLoading } = useWorkspaceMembers()
  const approvers = useQuery(financeApproversQuery(useWorkspaceId()))
  const asked = useBillApproval(bill.id)
  if (isLoading || approvers.isPending || asked.isPending) return null
  if (asked.data?.approvalId && isOpenApproval(asked.data.status)) {
    return <PendingApprovalDialog approvalId={asked.data.approvalId} onClose={onClose} onApproved={onClose} />
  }
  const mayBeAsked = (id: string) => id !== userId && members.some(({ user_id }) => user_id === id)
  const name = [supplierOf(bill), bill.bill_number].filter(Boolean).join(' ') || t('nav:bill', 'Bill')
  return (
    <RequestApprovalDialog
      kind="bill"
      entityId={bill.id}
      name={name}
      text={t('askText', 'Colleagues decide whether {{name}} may be paid.', { name })}
      app="finance"
      facts={{ reference_label: name, amount: bill.amount_due || bill.total, currency: bill.currency }}
      approverIds={approvers.data ? proposedApprovers(approvers.data, mayBeAsked) : []}
      onClose={onClose}
    />
  )
}

/** How the latest question about a bill stands. */
export function BillApproval({ billId }: { billId: string }) {
  const { t } = useTranslation('bills')
  const { data } = useBillApproval(billId)
  if (!data?.approvalId) return null
  return (
    <PropertyList>
      <Property
        isLink
        label={t('common:approval.one', 'Approval')}
        value={data.approvalId}
        show={(id) => (
          <Link to={approvalAddress(id)}>
            <ApprovalStatusChip status={data.status} />
          </Link>
        )}
      />
    </PropertyList>
  )
}
