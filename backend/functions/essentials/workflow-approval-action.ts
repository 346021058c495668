import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { requireMember } from './flow/requireMember'

const decision = v.object({
  action: v.picklist(['approve', 'reject'], 'This cannot be done with an approval'),
  approval_id: v.pipe(v.string(), v.uuid()),
  reason: v.optional(v.string()),
})

type Approval = { workspace_id: string; status: string; is_expired: boolean; is_mine: boolean; names_nobody: boolean }

/** The answer to an approval, by one of those who are asked. The first answer counts. */
export default edgeFunction(async (call) => {
  const { action, approval_id, reason } = await readBody(call.request, decision)
  const [approval] = await call.asCaller((sql) =>
    sql.query<Approval>(
      `select workspace_id, status, status = 'pending' and coalesce(expires_at < now(), false) as is_expired,
         coalesce(auth.uid() = any (approver_ids), false) as is_mine, coalesce(approver_ids, '{}') = '{}' as names_nobody
       from workflow_approvals where id = $1`,
      [approval_id],
    ),
  )
  if (!approval) throw new FunctionProblem(404, 'There is no such approval')
  const userId = await requireMember(call, approval.workspace_id)
  const [administrator] = await call.asCaller((sql) =>
    sql.query(`select from my_workspaces('admin', 'admin') id where id = $1`, [approval.workspace_id]),
  )
  if (!approval.is_mine && !(approval.names_nobody && administrator)) {
    throw new FunctionProblem(403, 'Somebody else is asked for this approval')
  }
  if (approval.is_expired) throw new FunctionProblem(409, 'This approval has expired')

  const changes =
    action === 'approve'
      ? `status = 'approved', approved_by = $2, approved_at = now()`
      : `status = 'rejected', rejected_by = $2, rejected_at = now(), rejection_reason = $3`
  const values = action === 'approve' ? [approval_id, userId] : [approval_id, userId, reason?.trim() || null]
  const [decided] = await call.asService((sql) =>
    sql.query(
      `update workflow_approvals set ${changes} where id = $1 and status in ('pending', 'under_review') returning id`,
      values,
    ),
  )
  if (!decided) throw new FunctionProblem(409, 'Somebody has already decided')
  return { success: true }
})
