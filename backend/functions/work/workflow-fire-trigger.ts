import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { fireTrigger } from './automations/fireTrigger'

const trigger = v.object({
  trigger_type: v.pipe(v.string(), v.nonEmpty()),
  approval_type: v.optional(v.string()),
  workspace_id: v.string(),
  entity_type: v.string(),
  entity_id: v.string(),
  data: v.optional(v.record(v.string(), v.unknown()), {}),
})

type Approval = { id: string; status: string; message: string | null; is_new: boolean }

/** The approval that stands or waits for an act, else a new one. */
const findOrAsk = `
  with known as (
    select id, status, message, false as is_new from workflow_approvals
    where workspace_id = $1 and entity_type = $2 and entity_id = $3 and approval_type = $4 and source_app = 'workflows'
      and status in ('approved', 'pending', 'under_review') and coalesce(expires_at > now(), true)
    order by status = 'approved' desc, created_at desc limit 1
  ), asked as (
    insert into workflow_approvals (workspace_id, entity_type, entity_id, approval_type, source_app, requested_by, created_by, approver_ids,
      trigger_context)
    select $1, $2, $3, $4, 'workflows', $5::uuid::text, $5::uuid, array_remove($6::uuid[], $5::uuid), $7::jsonb where not exists (select from known)
    returning id, status, message, true as is_new
  )
  select * from known union all select * from asked`

/**
 * Writes down what happened and answers at once. Only where an automation guards the act the answer names the approval that
 * it needs.
 */
export default edgeFunction(async (call) => {
  const { trigger_type, workspace_id, approval_type, ...payload } = await readBody(call.request, trigger)
  const { userId, triggered, guards } = await fireTrigger(call, workspace_id, trigger_type, payload)
  if (!approval_type || !guards) return { triggered, requires_approval: false, existing_approval: false }
  const { entity_type, entity_id, data } = payload
  const values = [workspace_id, entity_type, entity_id, approval_type, userId, guards, JSON.stringify(data)]
  const [approval] = await call.asService((sql) => sql.query<Approval>(findOrAsk, values))
  return {
    triggered,
    requires_approval: approval?.status !== 'approved',
    approval_id: approval?.id,
    approval_url: `/essentials/flow/approvals/${approval?.id}`,
    existing_approval: approval?.is_new === false,
    approval_status: approval?.status,
    approval_message: approval?.message ?? undefined,
  }
})
