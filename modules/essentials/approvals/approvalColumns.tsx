import { text } from '~/packages/core/text'
import { ApprovalStatusChip } from '~/shared/flow/approvals/ApprovalStatusChip'
import { ApprovalType } from '~/shared/flow/approvals/ApprovalType'
import { approvalAddress, approvalStatus, approvalSubject, type Approval } from '~/shared/flow/approvals/approvals'
import { Person } from '~/shared/people/Person'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Day } from '~/shared/ui/Day'
import { RecordLink } from '~/shared/ui/RecordLink'
import { useNow } from '~/shared/ui/useNow'

export const ApprovalStatus = ({ approval }: { approval: Approval }) => (
  <ApprovalStatusChip status={approvalStatus(approval, useNow())} />
)

export const approvalColumns: RecordColumn<Approval>[] = [
  {
    id: 'subject',
    label: text('essentials:approvals.request', 'Request'),
    width: 240,
    grow: 3,
    cell: (approval) => (
      <span className="font-medium">
        <RecordLink name={approvalSubject(approval)} href={approvalAddress(approval.id)} hasMark={false} />
      </span>
    ),
  },
  {
    id: 'type',
    label: text('essentials:approvals.wantsTo', 'Wants to'),
    width: 150,
    cell: ({ approval_type }) => <ApprovalType type={approval_type} />,
  },
  {
    id: 'status',
    label: text('essentials:approvals.status', 'Status'),
    width: 112,
    stays: true,
    cell: (approval) => <ApprovalStatus approval={approval} />,
  },
  {
    id: 'requested_by',
    label: text('essentials:approvals.askedBy', 'Asked by'),
    width: 160,
    cell: ({ requested_by }) => <Person id={requested_by} />,
  },
  {
    id: 'created_at',
    label: text('essentials:approvals.askedOn', 'Asked'),
    sort: 'created_at',
    width: 118,
    cell: ({ created_at }) => <Day value={created_at} />,
  },
  {
    id: 'expires_at',
    label: text('essentials:approvals.answerBy', 'Answer by'),
    sort: 'expires_at',
    width: 118,
    cell: ({ expires_at }) => <Day value={expires_at} />,
  },
]
