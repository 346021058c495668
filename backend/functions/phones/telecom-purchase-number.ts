import * as v from 'valibot'
import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import type { Sql } from '~/backend/server/database/database'
import { findHolder, keepAccounts, numbersInUse, takeFromPool } from './provider/heldNumbers'
import { mayOrder, requireTelephony, takeBack } from './provider/mayOrder'
import {
  accountAddress,
  accountOfCountry,
  askProvider,
  callsAddress,
  hasProvider,
  type ServedBy,
} from './provider/providerAccount'
import { requireAdministrator } from './provider/requireAdministrator'

const request = v.object({
  workspaceId: v.pipe(v.string(), v.uuid()),
  phoneNumber: v.pipe(v.string(), v.regex(/^\+[1-9]\d{6,14}$/)),
  countryCode: v.pipe(v.string(), v.regex(/^[A-Z]{2}$/)),
  friendlyName: v.nullish(v.pipe(v.string(), v.maxLength(80))),
  /** Its name in the account, where that holds it already. */
  twilioSid: v.optional(v.pipe(v.string(), v.regex(/^\w{2,64}$/))),
  /** Only what the account holds is given to a workspace: nothing is bought. */
  skipPurchase: v.optional(v.boolean(), false),
  /** What a number for sale is, since countries ask for different addresses. */
  type: v.optional(v.picklist(['local', 'mobile', 'tollfree']), 'local'),
})

type Asked = v.InferOutput<typeof request>
const noAnswer = 'The phone provider did not answer. Try again in a moment'

const findOwn = async (sql: Sql, workspaceId: string, number: string) =>
  (
    await sql.query<{ id: string }>(
      `select id from phone_numbers where workspace_id = $1 and phone_number = $2 and verification_status is distinct from 'pending'`,
      [workspaceId, number],
    )
  )[0]

/** The number, if the workspace has it already. A colleague may take it at this moment, so whether it is free is asked first. */
async function findTaken(sql: Sql, workspaceId: string, number: string) {
  if (!(await numbersInUse(sql, [number])).has(number)) return undefined
  const own = await findOwn(sql, workspaceId, number)
  if (!own) throw new FunctionProblem(409, 'Somebody else has this number')
  return own
}

type Held = { sid: string; capabilities?: object; account: ServedBy }

async function findHeld({ twilioSid, countryCode, phoneNumber }: Asked): Promise<Held> {
  const held = await findHolder(countryCode, phoneNumber)
  if (!held || held.sid !== twilioSid) throw new FunctionProblem(404, 'The account does not hold this number')
  return held
}

/** The provider's numbers for a country that wants to know the company first: its address, or the papers with it. */
const wanted: Record<number, string | undefined> = {
  21631: 'addressSid',
  21615: 'addressSid',
  21649: 'bundleSid',
  21650: 'bundleSid',
}

/** Buys a number in the account of its country, for the price that the page has named. One that is there since a lost answer is not bought again. */
async function buyNumber({ asService, backend }: FunctionCall, asked: Asked): Promise<Held> {
  const { workspaceId, phoneNumber, countryCode, friendlyName, type } = asked
  const before = await findHolder(countryCode, phoneNumber)
  if (before) return before
  const account = accountOfCountry(countryCode)
  const [place] = await asService((sql) =>
    sql.query<{ address: string | null; bundle: string | null }>(
      `select twilio_address_sid as address, twilio_bundle_sid as bundle from telecom_addresses
       where workspace_id = $1 and country_code = $2 and number_type = $3 and status = 'approved'
         and provider_account is not distinct from $4`,
      [workspaceId, countryCode, type, account],
    ),
  )
  const agreed = await mayOrder(backend.database, workspaceId, { what: 'number', country: countryCode, type })
  const bought = await askProvider(accountAddress('IncomingPhoneNumbers.json', account), {
    PhoneNumber: phoneNumber,
    FriendlyName: friendlyName || `Workspace ${countryCode} Number`,
    ...(place?.address && { AddressSid: place.address }),
    ...(place?.bundle && { BundleSid: place.bundle }),
  })
  if (!bought || bought.status >= 500) throw new FunctionProblem(502, noAnswer)
  const told: Omit<Held, 'account'> & { code?: number; message?: string } = await bought.json()
  if (bought.ok) return { ...told, account }
  await takeBack(backend.database, workspaceId, agreed)
  // Somebody else may have bought it a moment ago. Who gets it is decided here, once the account holds it.
  const since = await findHolder(countryCode, phoneNumber)
  if (since) return since
  const requires = wanted[told.code ?? 0]
  if (requires)
    throw new FunctionProblem(422, 'This country needs your business details registered with the carrier first.', {
      requires,
    })
  throw new FunctionProblem(422, told.message ?? 'Failed to provision number')
}

/** Gives a number of the account to a workspace, or buys one, and has its calls come here. Whoever asks twice gets the same one. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, request)
  const { workspaceId, phoneNumber, countryCode, friendlyName } = asked
  await requireAdministrator(call, workspaceId)
  if (!hasProvider()) throw new FunctionProblem(503, 'Telephony is not connected')
  const answerWith = ({ id }: { id: string }) => ({
    phoneNumber,
    phoneNumberId: id,
    // The provider keeps these free for trying things out.
    isTestNumber: phoneNumber.startsWith('+1500555'),
  })
  const own = await call.asService((sql) => findTaken(sql, workspaceId, phoneNumber))
  if (own) return answerWith(own)
  await requireTelephony(call.backend.database, workspaceId)

  const held = asked.skipPurchase ? await findHeld(asked) : await buyNumber(call, asked)
  const lead = {
    VoiceUrl: callsAddress(call.backend),
    VoiceMethod: 'POST',
    SmsUrl: callsAddress(call.backend),
    SmsMethod: 'POST',
  }
  const led = await askProvider(accountAddress(`IncomingPhoneNumbers/${held.sid}.json`, held.account), lead)
  if (!led?.ok) throw new FunctionProblem(502, noAnswer)

  const made = await call.asService(async (sql) => {
    // Two people who take it at the same moment do so one after another.
    await sql.query('select pg_advisory_xact_lock(hashtextextended($1, 0))', [`phone number ${phoneNumber}`])
    const before = await findTaken(sql, workspaceId, phoneNumber)
    if (before) return before
    await keepAccounts(sql, [{ phone_number: phoneNumber, account: held.account }])
    await takeFromPool(sql, phoneNumber)
    await sql.query(
      'insert into user_phone_numbers (workspace_id, phone_number, country_code, friendly_name) values ($1, $2, $3, $4)',
      [workspaceId, phoneNumber, countryCode, friendlyName ?? null],
    )
    await sql.query(
      `update phone_numbers set provider = 'twilio', number_mode = 'assigned_twilio', provider_sid = $2, verification_status = 'verified',
         capabilities = $3, is_sms_enabled = coalesce(($3::jsonb ->> 'sms')::boolean, false) where phone_number = $1 and workspace_id = $4`,
      [phoneNumber, held.sid, held.capabilities ?? null, workspaceId],
    )
    return findOwn(sql, workspaceId, phoneNumber)
  })
  return answerWith(made!)
})
