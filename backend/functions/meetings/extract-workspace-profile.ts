import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { BusinessProfile } from '~/packages/core/phones/businessProfile'
import { countryCode } from '~/packages/core/countries'
import {
  type CompanyDetails,
  companyDetailsOf,
  type CompanyEntity,
  mapCompanyEntityToDetails,
} from '~/packages/core/workspace/companyDetails'
import { requireAdministrator } from '~/backend/functions/phones/provider/requireAdministrator'

const request = v.object({
  workspaceId: v.pipe(v.string(), v.uuid()),
  /** From where: all that the workspace has written down about itself. */
  source: v.literal('workspace'),
})

type Known = { name: string; details: Json; country_code: string | null; company: Json; person: Json }

/** What carriers ask for, as far as the workspace knows it: from its company, its settings and whoever asks. */
export default edgeFunction(async (call) => {
  const { workspaceId } = await readBody(call.request, request)
  const userId = await requireAdministrator(call, workspaceId)
  const [known] = await call.asService((sql) =>
    sql.query<Known>(
      `select w.name, w.country_code, w.settings -> 'company_details' as details,
         (select to_jsonb(e) from equity_entities e where e.workspace_id = w.id and e.is_primary) as company,
         (select to_jsonb(p) from profiles p where p.user_id = $2) as person
       from workspaces w where w.id = $1`,
      [workspaceId, userId],
    ),
  )
  if (!known) throw new FunctionProblem(403, 'You do not belong to this workspace')
  const company = mapCompanyEntityToDetails(jsonObject(known.company) as CompanyEntity)
  const settings = companyDetailsOf(known.details)
  const person = jsonObject(known.person)
  const [firstName = '', ...lastNames] = jsonText(person.display_name).trim().split(/\s+/)
  const of = (name: keyof CompanyDetails) => company[name].trim() || settings[name].trim() || null
  const country = of('country') ?? known.country_code
  const profile: Partial<BusinessProfile> = {
    legal_name: of('legal_name') ?? known.name,
    registration_number: of('registration_number') ?? of('vat_number'),
    website: of('website'),
    street: of('address_line1'),
    city: of('city'),
    region: of('state'),
    postal_code: of('postal_code'),
    country: country ? (countryCode(country) ?? null) : null,
    contact_first_name: firstName || null,
    contact_last_name: lastNames.join(' ') || null,
    contact_title: jsonText(person.job_title) || null,
    contact_email: jsonText(person.email) || of('email'),
    contact_phone: jsonText(person.phone) || of('phone'),
  }
  return { profile }
})
