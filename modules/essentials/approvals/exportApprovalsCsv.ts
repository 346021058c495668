import { approvalRows } from '~/shared/flow/approvals/approvalRows'
import type { Approval } from '~/shared/flow/approvals/approvals'
import { readApprovalPeople } from '~/shared/flow/approvals/approvalsData'
import { saveCsv } from '~/shared/records/csv'

/** Saves approvals as "approvals-2026-05-14.csv". */
export async function exportApprovalsCsv(approvals: Approval[]): Promise<void> {
  const ids = approvals.flatMap(({ requested_by, approver_ids }) => [requested_by ?? '', ...(approver_ids ?? [])])
  const people = await readApprovalPeople([...new Set(ids)])
  await saveCsv('approvals', approvalRows(approvals, people))
}
