import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { keepPlatformKey } from './keys/keepPlatformKey'
import { requireOperator } from './rollout/requireOperator'

const value = v.optional(v.pipe(v.string(), v.trim(), v.maxLength(200)), '')
const wish = v.object({ country: v.pipe(v.string(), v.regex(/^[A-Z]{2}$/)), account: value, token: value })

/** Keeps the account of a country at the telephone provider, sealed. What is empty stays as it was. */
export default edgeFunction(async (call) => {
  const person = await requireOperator(call, 'phones.edit')
  const { country, account, token } = await readBody(call.request, wish)
  if (account) await keepPlatformKey(call, { name: `TWILIO_ACCOUNT_${country}`, value: account, person })
  if (token) await keepPlatformKey(call, { name: `TWILIO_TOKEN_${country}`, value: token, person })
  await call.asService((sql) =>
    sql.query(
      `update platform_telecom_regions set twilio_account_sid_encrypted = case when $2 then 'set' else twilio_account_sid_encrypted end,
         twilio_auth_token_encrypted = case when $3 then 'set' else twilio_auth_token_encrypted end where country_code = $1`,
      [country, account !== '', token !== ''],
    ),
  )
  return { kept: true }
})
