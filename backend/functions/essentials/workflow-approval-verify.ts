import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const question = v.object({
  approval_id: v.pipe(v.string(), v.uuid()),
  expected_status: v.optional(v.string(), 'approved'),
  entity_type: v.optional(v.string()),
  entity_id: v.optional(v.string()),
})

type Approval = { status: string; entity_type: string; entity_id: string | null; is_expired: boolean }

/** Whether an approval stands: for this very record, with the expected answer, and in time. */
export default edgeFunction(async ({ request, userId, asCaller }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { approval_id, expected_status, entity_type, entity_id } = await readBody(request, question)
  const [approval] = await asCaller((sql) =>
    sql.query<Approval>(
      `select status, entity_type, entity_id, coalesce(expires_at < now(), false) as is_expired
       from workflow_approvals where id = $1`,
      [approval_id],
    ),
  )
  const answer = (status: string, reason?: string) => ({ verified: !reason, status, approval_id, reason })
  if (!approval) return answer('unknown', 'There is no such approval')
  const { status } = approval
  const isOther =
    (entity_type && entity_type !== approval.entity_type) || (entity_id && entity_id !== approval.entity_id)
  if (isOther) return answer(status, 'This approval was given for something else')
  if (approval.is_expired) return answer('expired', 'This approval has expired')
  if (status !== expected_status) return answer(status, `The approval is ${status.replaceAll('_', ' ')}`)
  return answer(status)
})
