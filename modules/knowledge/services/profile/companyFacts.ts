import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { BrainProfile } from '~/modules/knowledge/services/profile/brainFiles'
import { countryFact } from '~/modules/knowledge/services/profile/factText'

/** What the settings say of the company, which nobody is asked for again. What the profile itself says counts more. */
export function withCompanyFacts(profile: BrainProfile, company: Json | undefined, workspaceName = ''): BrainProfile {
  const details = jsonObject(company)
  const word = (name: string) => jsonText(details[name])
  const facts: Partial<BrainProfile> = {
    company_name: word('legal_name') || workspaceName,
    industry: word('industry'),
    business_description: word('description'),
    website: word('website'),
    phone: word('phone'),
    email: word('email'),
    primary_location: word('address_line1'),
    primary_city: word('city'),
    ...(!profile.country && countryFact(word('country'))),
  }
  const added = Object.entries(facts).filter(([name, value]) => value && !profile[name as keyof BrainProfile])
  return { ...profile, ...Object.fromEntries(added) }
}
