import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import type { Sql } from '~/backend/server/database/database'
import { numbersInUse } from './phones/heldNumbers'
import { accountAddress, askProvider, callsAddress, hasProvider } from './phones/providerAccount'
import { requireAdministrator } from './phones/requireAdministrator'

const request = v.object({
  workspaceId: v.pipe(v.string(), v.uuid()),
  phoneNumber: v.pipe(v.string(), v.regex(/^\+[1-9]\d{6,14}$/)),
  countryCode: v.pipe(v.string(), v.regex(/^[A-Z]{2}$/)),
  friendlyName: v.nullish(v.pipe(v.string(), v.maxLength(80))),
  twilioSid: v.pipe(v.string(), v.regex(/^\w{2,64}$/)),
  /** Only what the account holds is given to a workspace: nothing is bought. */
  skipPurchase: v.literal(true),
})

const findOwn = async (sql: Sql, workspaceId: string, number: string) =>
  (
    await sql.query<{ id: string }>('select id from phone_numbers where workspace_id = $1 and phone_number = $2', [
      workspaceId,
      number,
    ])
  )[0]

/** Gives a number of the account to a workspace, and has its calls come here. Whoever asks twice gets the same one. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, request)
  const { workspaceId, phoneNumber, countryCode, friendlyName, twilioSid } = asked
  await requireAdministrator(call, workspaceId)
  if (!hasProvider()) throw new FunctionProblem(503, 'Telephony is not connected')
  const answerWith = ({ id }: { id: string }) => ({
    phoneNumber,
    phoneNumberId: id,
    // The provider keeps these free for trying things out.
    isTestNumber: phoneNumber.startsWith('+1500555'),
  })
  const own = await call.asService((sql) => findOwn(sql, workspaceId, phoneNumber))
  if (own) return answerWith(own)
  const isTaken = async (sql: Sql) => (await numbersInUse(sql, [phoneNumber])).has(phoneNumber)
  if (await call.asService(isTaken)) throw new FunctionProblem(409, 'Somebody else has this number')

  const address = accountAddress(`IncomingPhoneNumbers/${twilioSid}.json`)
  const found = await askProvider(address)
  const held: { phone_number?: string; capabilities?: object } = found?.ok ? await found.json() : {}
  if (found && held.phone_number !== phoneNumber)
    throw new FunctionProblem(404, 'The account does not hold this number')
  const led = found && (await askProvider(address, { VoiceUrl: callsAddress(call.backend), VoiceMethod: 'POST' }))
  if (!led?.ok) throw new FunctionProblem(502, 'The telephone provider gave no answer. Try again in a moment')

  const made = await call.asService(async (sql) => {
    // Two people who take it at the same moment do so one after another.
    await sql.query('select pg_advisory_xact_lock(hashtextextended($1, 0))', [`phone number ${phoneNumber}`])
    const before = await findOwn(sql, workspaceId, phoneNumber)
    if (before || (await isTaken(sql))) return before
    await sql.query(
      'insert into user_phone_numbers (workspace_id, phone_number, country_code, friendly_name) values ($1, $2, $3, $4)',
      [workspaceId, phoneNumber, countryCode, friendlyName ?? null],
    )
    await sql.query(
      `update phone_numbers set provider = 'twilio', number_mode = 'assigned_twilio', provider_sid = $2, verification_status = 'verified',
         capabilities = $3 where phone_number = $1`,
      [phoneNumber, twilioSid, held.capabilities ?? null],
    )
    return findOwn(sql, workspaceId, phoneNumber)
  })
  if (!made) throw new FunctionProblem(409, 'Somebody else has this number')
  return answerWith(made)
})
