import * as v from 'valibot'
import { openAccount } from '~/backend/functions/phones/provider/openAccount'
import { servedBy } from '~/backend/functions/phones/provider/providerAccount'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { keepPlatformKey } from './keys/keepPlatformKey'
import { requireOperator } from './rollout/requireOperator'

const wish = v.object({
  country: v.pipe(v.string(), v.regex(/^[A-Z]{2}$/)),
  account: v.optional(v.pipe(v.string(), v.trim(), v.regex(/^\w{0,64}$/)), ''),
  token: v.optional(v.pipe(v.string(), v.trim(), v.maxLength(200)), ''),
})

/** Keeps the account of a country at the telephone provider, sealed, and has it carry calls. What is empty stays as it was. */
export default edgeFunction(async (call) => {
  const person = await requireOperator(call, 'phones.edit')
  const asked = await readBody(call.request, wish)
  const { country } = asked
  const former = process.env[`TWILIO_ACCOUNT_${country}`]
  const account = asked.account || former
  const token = asked.token || process.env[`TWILIO_TOKEN_${country}`]
  if (!account || !token) throw new FunctionProblem(422, 'Enter the account together with its token')
  if (country === 'US')
    throw new FunctionProblem(422, 'US numbers stay in the main account, where their SMS are registered')
  const [left] = await call.asService((sql) =>
    sql.query(
      `select from phone_numbers join internal.number_accounts a using (phone_number) where a.account = $1 and $1 <> $2 limit 1`,
      [former ?? '', account],
    ),
  )
  if (left) throw new FunctionProblem(409, 'The former account still serves numbers of this country')
  const voice = servedBy(account) ? await openAccount(call.backend, account, token) : {}
  for (const [name, value] of Object.entries({ ...voice, TOKEN: token, ACCOUNT: account }))
    // oxlint-disable-next-line no-await-in-loop -- the account counts once all that belongs to it is there
    await keepPlatformKey(call, { name: `TWILIO_${name}_${country}`, value, person })
  await call.asService((sql) =>
    sql.query(
      `update platform_telecom_regions set twilio_account_sid_encrypted = 'set', twilio_auth_token_encrypted = 'set' where country_code = $1`,
      [country],
    ),
  )
  return { kept: true }
})
