import * as v from 'valibot'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { voicePass } from './phones/providerAccount'
import { telephonyOf } from './phones/telephony'

/** Who carries the calls of this workspace, and the pass with which the browser reaches them. */
export default edgeFunction(async (call) => {
  const { workspaceId } = await readBody(call.request, v.object({ workspaceId: v.pipe(v.string(), v.uuid()) }))
  const userId = await requireMember(call, workspaceId)
  // Those without a number answer the calls of their groups. Which calls go on is decided for each of them.
  return { telephony: telephonyOf(call), pass: voicePass(userId) ?? null }
})
