import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { requireOperator } from './rollout/requireOperator'
import { requireVersion, rollBack } from './rollout/rollBack'

const wish = v.object({ action: v.literal('approve'), approval_id: v.pipe(v.string(), v.uuid()) })

type Approval = { slug: string; version: number; requested_by: string | null; status: string }

const read = `select function_slug as slug, version_number as version, requested_by, status
  from edge_function_deployment_approvals where id = $1`

/** Approves a rollback that another operator asked for, which then happens. */
export default edgeFunction(async (call) => {
  const actor = await requireOperator(call, 'functions.edit')
  const { approval_id } = await readBody(call.request, wish)
  const [asked] = await call.asService((sql) => sql.query<Approval>(read, [approval_id]))
  if (!asked) throw new FunctionProblem(404, 'There is no such request')
  if (asked.requested_by === actor) throw new FunctionProblem(403, 'Another operator has to approve this')
  await requireVersion(call.backend, asked)
  return call.asService(async (sql) => {
    const approved = await sql.query(
      `update edge_function_deployment_approvals set status = 'deployed', approved_by = $2, approved_at = now()
       where id = $1 and status = 'pending' returning id`,
      [approval_id, actor],
    )
    if (approved.length === 0) throw new FunctionProblem(409, 'This request is no longer open')
    await rollBack(sql, asked, actor, { requested_by: asked.requested_by })
    return { success: true }
  })
})
