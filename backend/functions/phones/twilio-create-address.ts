import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { needsPostcode } from '~/packages/core/people/addressLines'
import { type BusinessAddress, type KeptAddress, sendAddress } from './provider/businessAddress'
import { accountOfCountry, hasProvider } from './provider/providerAccount'
import { requireAdministrator } from './provider/requireAdministrator'

const words = v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(200))
const address = v.object({
  workspaceId: v.pipe(v.string(), v.uuid()),
  countryCode: v.pipe(v.string(), v.regex(/^[A-Z]{2}$/)),
  numberType: v.picklist(['local', 'mobile', 'tollfree']),
  businessName: words,
  streetAddress: words,
  city: words,
  region: v.optional(v.pipe(v.string(), v.trim(), v.maxLength(200)), ''),
  postalCode: v.pipe(v.string(), v.trim(), v.maxLength(20)),
})
const request = v.pipe(
  address,
  v.check(({ countryCode, postalCode }) => postalCode !== '' || !needsPostcode(countryCode)),
)

/** Registers the business address that a country asks for before it lets a company have numbers. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, request)
  const { workspaceId, countryCode, numberType } = asked
  const userId = await requireAdministrator(call, workspaceId)
  if (!hasProvider()) throw new FunctionProblem(503, 'Telephony is not connected')
  const address = [asked.businessName, asked.streetAddress, `${asked.postalCode} ${asked.city}`.trim(), asked.region]
    .filter(Boolean)
    .join(', ')
  // What one account knows of a company is nothing to another one.
  const account = accountOfCountry(countryCode)
  const [known] = await call.asService((sql) =>
    sql.query<KeptAddress>(
      `select twilio_address_sid, twilio_bundle_sid, status from telecom_addresses
       where workspace_id = $1 and country_code = $2 and number_type = $3 and address = $4 and status <> 'rejected'
         and provider_account is not distinct from $5`,
      [workspaceId, countryCode, numberType, address, account],
    ),
  )
  if (known) return { address, preConfigured: true, ...known }
  const [told] = await call.asService((sql) =>
    sql.query<{ email: string; known: BusinessAddress['known'] }>(
      `select p.email, jsonb_build_object('business_registration_number', k.registration_number, 'business_website', k.website,
         'first_name', k.contact_first_name, 'last_name', k.contact_last_name, 'phone_number', k.contact_phone) as known
       from profiles p left join tenant_telecom_kyc k on k.workspace_id = $2 where p.user_id = $1`,
      [userId, workspaceId],
    ),
  )
  const kept = await sendAddress({ ...asked, email: told?.email ?? '', known: told?.known ?? {} })
  await call.asService(async (sql) => {
    await sql.query(
      `insert into telecom_addresses (workspace_id, country_code, number_type, address, twilio_address_sid, twilio_bundle_sid, status, provider_account)
       values ($1, $2, $3, $4, $5, $6, $7, $8)
       on conflict (workspace_id, country_code, number_type) do update set address = excluded.address, status = excluded.status,
         twilio_address_sid = excluded.twilio_address_sid, twilio_bundle_sid = excluded.twilio_bundle_sid,
         provider_account = excluded.provider_account`,
      [
        workspaceId,
        countryCode,
        numberType,
        address,
        kept.twilio_address_sid,
        kept.twilio_bundle_sid,
        kept.status,
        account,
      ],
    )
    const at = new Date(Date.now() + 60 * 60_000)
    if (kept.status === 'pending') await runLater(sql, 'follow-addresses', {}, { key: 'all', at })
  })
  return { address, preConfigured: false, ...kept }
})
