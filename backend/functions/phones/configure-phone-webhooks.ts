/*
 * Points a number at the address from callsAddress, for calls and texts alike. The checks come
 * before the request to the provider, so a refused caller changes nothing there.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { accountOfNumber } from './provider/heldNumbers'
import { accountAddress, askProvider, callsAddress, hasProvider } from './provider/providerAccount'
import { requireAdministrator } from './provider/requireAdministrator'

const request = v.object({ phoneId: v.pipe(v.string(), v.uuid()) })

/** Has the provider send the calls and texts of a number here. */
export default edgeFunction(async (call) => {
  const { phoneId } = await readBody(call.request, request)
  // Read as the caller: a number that they cannot see ends in the same 404 as one that is gone.
  const [number] = await call.asCaller((sql) =>
    sql.query<{ workspace_id: string; phone_number: string; provider_sid: string | null }>(
      'select workspace_id, phone_number, provider_sid from phone_numbers where id = $1',
      [phoneId],
    ),
  )
  if (!number) throw new FunctionProblem(404, 'This number no longer exists')
  await requireAdministrator(call, number.workspace_id)
  if (!hasProvider()) throw new FunctionProblem(503, 'Telephony is not connected')
  if (!number.provider_sid) throw new FunctionProblem(409, 'The account does not hold this number')
  const [url, method] = [callsAddress(call.backend), 'POST']
  const fields = { VoiceUrl: url, VoiceMethod: method, SmsUrl: url, SmsMethod: method }
  // The provider's address depends on the account that goes with the number. It is looked up as
  // the service, so only after requireAdministrator.
  const account = await call.asService((sql) => accountOfNumber(sql, number.phone_number))
  const led = await askProvider(accountAddress(`IncomingPhoneNumbers/${number.provider_sid}.json`, account), fields)
  // No answer and a refusal end alike; success is told only once the provider has accepted the
  // fields.
  if (!led?.ok) throw new FunctionProblem(502, 'The phone provider did not answer. Try again in a moment')
  return { success: true }
})
