import { Person } from '~/shared/people/Person'
import { Day } from '~/shared/ui/Day'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useNow } from '~/shared/ui/useNow'
import { ApprovalSubject } from './ApprovalSubject'
import { approvalStatus, type Approval } from '~/modules/essentials/services/approvals'

/** A request that has been answered, or that others decide. */
export function AnsweredApproval({ approval }: { approval: Approval }) {
  const { approved_by, rejected_by, approved_at, rejected_at, created_at, rejection_reason } = approval
  const decider = approved_by ?? rejected_by
  return (
    <li className="flex items-start gap-4 border-b py-3 last:border-0">
      <div className="min-w-0 flex-1">
        <ApprovalSubject heading="h3" approval={approval} />
        {rejection_reason && <p className="mt-1 text-sm wrap-anywhere">{rejection_reason}</p>}
      </div>
      <div className="flex shrink-0 flex-col items-end gap-1.5 text-xs text-muted-foreground">
        <StatusBadge status={approvalStatus(approval, useNow())} />
        <span className="flex items-center gap-1.5">
          {decider && <Person id={decider} isFaceOnly />}
          <Day value={approved_at ?? rejected_at ?? created_at} />
        </span>
      </div>
    </li>
  )
}
