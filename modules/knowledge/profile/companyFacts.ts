import { countryCode } from '~/packages/core/countries'
import { addressOf, type LegalEntity } from '~/shared/companies/companies'
import type { BrainProfile } from './brainFiles'

/** What the workspace knows of its company, so that nobody is asked for it. */
export function factsOfCompany(company: LegalEntity | undefined, workspaceName = ''): Partial<BrainProfile> {
  const address = company && addressOf(company)
  const code = countryCode(address?.country ?? '')
  return {
    company_name: company?.legal_name || company?.entity_name || workspaceName,
    website: company?.website ?? '',
    primary_location: address?.street ?? '',
    primary_city: address?.city ?? '',
    ...(code && { iso_country: code, country: new Intl.DisplayNames(['en'], { type: 'region' }).of(code) }),
  }
}

/** Those of the facts that a profile does not hold yet. */
export const addedFacts = (facts: Partial<BrainProfile>, profile: BrainProfile): Partial<BrainProfile> =>
  Object.fromEntries(Object.entries(facts).filter(([name, value]) => value && !profile[name as keyof BrainProfile]))
