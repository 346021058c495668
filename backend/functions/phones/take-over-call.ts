/*
 * Moves a live call from its voice agent to the person who asks. One update claims the row while
 * the agent still has it, then the provider is led to the step `taken-over`, and only once it
 * agrees does the person's page ring. If the provider fails, a second update gives the call back
 * to the agent.
 */
import * as v from 'valibot'
import { type PhoneCall, ring, ringsFor } from '~/backend/functions/phones/provider/calls'
import { accountAddress, askProvider, stepAddress } from '~/backend/functions/phones/provider/providerAccount'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { requireLiveCall } from './live/requireLiveCall'

const request = v.object({ logId: v.pipe(v.string(), v.uuid()) })

/** Takes a call from its voice agent: it rings with the one who asks, and the caller hears that somebody comes. */
export default edgeFunction(async (call) => {
  const { logId } = await readBody(call.request, request)
  const { twilio_sid, provider_account, rang_for } = await requireLiveCall(call, logId)
  // `until` is an offset like `from`: with 40 in `rang_for` and 25 in `ringsFor.seconds`, the
  // window runs from 0 to 65.
  const rings = [{ user: call.userId, from: 0, until: rang_for + ringsFor.seconds }]
  const [taken] = await call.asService((sql) =>
    sql.query<PhoneCall>(
      `update hub_communication_logs set status = 'ringing', ai_handled = false, rings = $2::jsonb, metadata = coalesce(metadata, '{}')
         || jsonb_build_object('human_takeover', jsonb_build_object('taken_over_by', $3::uuid, 'taken_over_at', now(),
           'taken_over_by_name', (select display_name from profiles where user_id = $3)))
       where id = $1 and status = 'in-progress' and ai_handled returning *`,
      [logId, JSON.stringify(rings), call.userId],
    ),
  )
  if (!taken) throw new FunctionProblem(409, 'Already taken over by another agent')
  const Url = stepAddress(call.backend, 'taken-over', logId)
  const led = twilio_sid
    ? await askProvider(accountAddress(`Calls/${twilio_sid}.json`, provider_account), { Url })
    : undefined
  // A call without `twilio_sid` ends up here too. The way back asks for 'ringing', so a call that
  // has ended in the meantime is not revived.
  if (!led?.ok) {
    // The agent goes on.
    await call.asService((sql) =>
      sql.query(
        `update hub_communication_logs set status = 'in-progress', ai_handled = true, rings = null, metadata = metadata - 'human_takeover'
         where id = $1 and status = 'ringing'`,
        [logId],
      ),
    )
    throw new FunctionProblem(502, 'The phone provider did not answer. Try again in a moment')
  }
  await call.asService((sql) => ring(sql, call.backend, taken))
  return { success: true }
})
