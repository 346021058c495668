import * as v from 'valibot'
import { hangUp } from '~/backend/functions/phones/provider/calls'
import { endProviderCall } from '~/backend/functions/phones/provider/providerAccount'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { requireLiveCall } from './live/requireLiveCall'

const request = v.object({ logId: v.pipe(v.string(), v.uuid()), callSid: v.nullish(v.string()) })

/** Hangs up a call that a voice agent leads. */
export default edgeFunction(async (call) => {
  const { logId } = await readBody(call.request, request)
  const { twilio_sid, provider_account } = await requireLiveCall(call, logId)
  const ended = twilio_sid ? await endProviderCall(twilio_sid, provider_account) : undefined
  if (!ended?.ok) throw new FunctionProblem(502, 'The phone provider did not answer. Try again in a moment')
  await hangUp(call, logId, 'completed', true)
  return { success: true }
})
