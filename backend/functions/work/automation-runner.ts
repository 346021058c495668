import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { fireTrigger } from './automations/fireTrigger'

const body = v.object({
  workspaceId: v.string(),
  triggerType: v.pipe(v.string(), v.nonEmpty()),
  triggerData: v.optional(v.record(v.string(), v.unknown()), {}),
})

/** Starts what waits for a trigger that has no record of its own, such as a request for leave. */
export default edgeFunction(async (call) => {
  const { workspaceId, triggerType, triggerData } = await readBody(call.request, body)
  const { triggered } = await fireTrigger(call, workspaceId, triggerType, { data: triggerData })
  return { triggered }
})
