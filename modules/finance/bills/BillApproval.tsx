import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import { supplierOf } from '~/modules/finance/services/bills/bills'
import { financeApproversQuery, proposedApprovers } from '~/modules/finance/services/financeApprovers'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { readApprovalByEntity } from '~/shared/flow/approvals/approvalByEntity'
import { approvalAddress } from '~/shared/flow/approvals/approvals'
import { ApprovalStatusChip } from '~/shared/flow/approvals/ApprovalStatusChip'
import { RequestApprovalDialog } from '~/shared/flow/approvals/RequestApprovalDialog'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import type { WholeBill } from './billsData'

/** Asks colleagues whether a bill may be paid. Those whom the finance settings name are proposed. */
export function AskForBill({ bill, onClose }: { bill: WholeBill; onClose: () => void }) {
  const { t } = useTranslation('bills')
  const userId = useUserId()
  const { data: approvers, isPending } = useQuery(financeApproversQuery(useWorkspaceId()))
  if (isPending) return null
  const name = [supplierOf(bill), bill.bill_number].filter(Boolean).join(' ') || t('nav:bill', 'Bill')
  return (
    <RequestApprovalDialog
      kind="bill"
      entityId={bill.id}
      name={name}
      app="finance"
      facts={{ reference_label: name, amount: bill.amount_due || bill.total, currency: bill.currency }}
      approverIds={approvers ? proposedApprovers(approvers).filter((id) => id !== userId) : []}
      onClose={onClose}
    />
  )
}

/** What became of the latest question about a bill. */
export function BillApproval({ billId }: { billId: string }) {
  const { t } = useTranslation('bills')
  const workspaceId = useWorkspaceId()
  const { data } = useQuery({
    // Whatever changes approvals asks again.
    queryKey: ['workflow-approval-by-id', 'bill', workspaceId, billId],
    queryFn: () => readApprovalByEntity('bill', billId, workspaceId),
    enabled: workspaceId !== '',
  })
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
