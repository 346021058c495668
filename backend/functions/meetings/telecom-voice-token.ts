import * as v from 'valibot'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { voicePass } from './phones/providerAccount'
import { telephonyOf } from './phones/telephony'

/** Who carries the calls of this workspace, and the pass with which the browser reaches them. */
export default edgeFunction(async (call) => {
  const { workspaceId } = await readBody(call.request, v.object({ workspaceId: v.pipe(v.string(), v.uuid()) }))
  const userId = await requireMember(call, workspaceId)
  const [own] = await call.asCaller((sql) =>
    sql.query('select from user_phone_numbers where workspace_id = $1 and assigned_to = $2', [workspaceId, userId]),
  )
  return { telephony: telephonyOf(call), pass: (own && voicePass(userId)) ?? null }
})
