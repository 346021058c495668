import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'

const trigger = v.object({
  trigger_type: v.pipe(v.string(), v.nonEmpty()),
  workspace_id: v.string(),
  entity_type: v.string(),
  entity_id: v.string(),
  data: v.optional(v.record(v.string(), v.unknown()), {}),
})

/** Writes down what happened, in the name of whoever calls. No workflow waits for it yet. */
export default edgeFunction(async (call) => {
  const { trigger_type, workspace_id, ...payload } = await readBody(call.request, trigger)
  await requireMember(call, workspace_id)
  await call.asCaller((sql) =>
    sql.query('select record_event(p_workspace_id => $1, p_event_type => $2, p_payload => $3)', [
      workspace_id,
      trigger_type,
      payload,
    ]),
  )
  return { triggered: false, requires_approval: false, existing_approval: false }
})
