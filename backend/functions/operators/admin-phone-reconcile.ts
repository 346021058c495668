import * as v from 'valibot'
import { compareAccount, isLedTo, readAccounts } from '~/backend/functions/phones/provider/compareAccount'
import {
  findHolder,
  isInPool,
  keepAccounts,
  numbersInUse,
  takeFromPool,
} from '~/backend/functions/phones/provider/heldNumbers'
import { callsAddress, hasProvider, leadHere } from '~/backend/functions/phones/provider/providerAccount'
import { countryOfNumber } from '~/packages/core/contactCards/phoneNumbers'
import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const adoption = v.object({
  action: v.literal('adopt'),
  phoneNumber: v.pipe(v.string(), v.regex(/^\+[1-9]\d{6,14}$/)),
  countryCode: v.pipe(v.string(), v.regex(/^[A-Z]{2}$/)),
  friendlyName: v.optional(v.pipe(v.string(), v.maxLength(80))),
  twilioSid: v.pipe(v.string(), v.regex(/^\w{2,64}$/)),
  skipPurchase: v.literal(true),
})
const id = v.pipe(v.string(), v.uuid())
const move = v.object({ action: v.literal('reassign_number'), phoneNumberId: id, targetWorkspaceId: id })
const request = v.variant('action', [v.object({ action: v.picklist(['compare', 'mend', 'import']) }), move, adoption])

/** What the accounts hold. From then on each number is served by the one that has it. */
async function readHeld({ asService }: FunctionCall) {
  const held = await readAccounts()
  await asService((sql) => keepAccounts(sql, held))
  return held
}

/** Takes the numbers of the accounts that nobody has into the pool, and leads the calls of all of them here. */
async function importNumbers(call: FunctionCall) {
  const { asService, backend } = call
  const held = await readHeld(call)
  const callsAt = callsAddress(backend)
  const imported: string[] = []
  const skipped: string[] = []
  const webhooksFixed: string[] = []
  for (const one of held) {
    const { account, sid, phone_number, friendly_name, capabilities } = one
    // oxlint-disable-next-line no-await-in-loop -- each number is taken by itself, so that one that fails keeps no other back
    const isNew = await asService(async (sql) => {
      await sql.query('select pg_advisory_xact_lock(hashtextextended($1, 0))', [`phone number ${phone_number}`])
      const isUsed = (await numbersInUse(sql, [phone_number])).has(phone_number)
      if (isUsed || (await isInPool(sql, phone_number))) return false
      const number = {
        phone_number,
        friendly_name,
        provider_sid: sid,
        capabilities,
        country_code: countryOfNumber(phone_number),
      }
      await sql.query('select internal.give_number(internal.number_pool(), $1)', [JSON.stringify(number)])
      return true
    })
    if (isNew) imported.push(phone_number)
    else skipped.push(phone_number)
    if (isLedTo(callsAt, one)) continue
    // oxlint-disable-next-line no-await-in-loop -- the provider is not asked for all at once
    if (await leadHere(backend, sid, account)) webhooksFixed.push(phone_number)
  }
  return { imported, skipped, webhooksFixed }
}

/** Makes a number of the account the one from which the platform writes to people of a country, and hears what they answer. */
async function adopt(call: FunctionCall, asked: v.InferOutput<typeof adoption>) {
  const { phoneNumber, countryCode, twilioSid } = asked
  const held = await findHolder(countryCode, phoneNumber)
  if (!held || held.sid !== twilioSid) throw new FunctionProblem(404, 'The account does not hold this number')
  await call.asService(async (sql) => {
    await sql.query('select pg_advisory_xact_lock(hashtextextended($1, 0))', [`phone number ${phoneNumber}`])
    if ((await numbersInUse(sql, [phoneNumber])).has(phoneNumber))
      throw new FunctionProblem(409, 'Somebody else has this number')
    if (!(await leadHere(call.backend, held.sid, held.account)))
      throw new FunctionProblem(502, 'The phone provider did not answer. Try again in a moment')
    await keepAccounts(sql, [held])
    await takeFromPool(sql, phoneNumber)
    const changed = await sql.query(
      'update platform_telecom_regions set platform_inbound_number = $2, is_enabled = true where country_code = $1 returning id',
      [countryCode, phoneNumber],
    )
    if (changed.length === 0)
      await sql.query(
        'insert into platform_telecom_regions (country_code, country_name, platform_inbound_number, is_enabled) values ($1, $2, $3, true)',
        [countryCode, new Intl.DisplayNames('en', { type: 'region' }).of(countryCode), phoneNumber],
      )
  })
  return { phoneNumber }
}

/** Compares the numbers of all workspaces with those of the accounts, for the people who run the platform. */
export default edgeFunction(async (call) => {
  const { userId, asCaller, asService, backend } = call
  const [right] = await asCaller((sql) => sql.query<{ may: boolean }>(`select operator_may('phones.numbers') as may`))
  if (!userId || !right?.may) throw new FunctionProblem(403, 'Your role on the platform does not include this')
  const asked = await readBody(call.request, request)
  if (asked.action === 'reassign_number') {
    const { phoneNumberId, targetWorkspaceId } = asked
    const [moved] = await asService((sql) =>
      sql.query<{ id: string }>('select internal.move_number($1, $2) as id', [phoneNumberId, targetWorkspaceId]),
    )
    return { phoneNumberId: moved?.id }
  }
  if (!hasProvider()) throw new FunctionProblem(503, 'Telephony is not connected')
  if (asked.action === 'adopt') return adopt(call, asked)
  if (asked.action === 'import') return importNumbers(call)
  const held = await readHeld(call)
  const callsAt = callsAddress(backend)
  const found = await asService((sql) => compareAccount(sql, held, callsAt))
  if (asked.action === 'compare') return found
  // Numbers that are gone are switched off until they are back, not deleted: what was said there stays with them.
  await asService((sql) =>
    sql.query(
      'update phone_numbers set is_active = phone_number = any ($2) where phone_number = any ($1::text[] || $2::text[])',
      [found.missingInAccount, found.elsewhere],
    ),
  )
  for (const { account, sid, phone_number } of held)
    // oxlint-disable-next-line no-await-in-loop -- the provider is not asked for all at once
    if (found.elsewhere.includes(phone_number)) await leadHere(backend, sid, account)
  const after = await readAccounts()
  return asService((sql) => compareAccount(sql, after, callsAt))
})
