import type { ForeignRecord, ImportKind } from '~/packages/core/customers/importRows'

type Properties = Record<string, string | null>

/** By our fields the names that HubSpot has for them. */
const names = {
  contacts: {
    first_name: 'firstname',
    last_name: 'lastname',
    email: 'email',
    phone: 'phone',
    job_title: 'jobtitle',
    company: 'company',
  },
  companies: {
    name: 'name',
    domain: 'domain',
    website: 'website',
    industry: 'industry',
    size: 'numberofemployees',
    phone: 'phone',
    notes: 'description',
  },
} satisfies Record<ImportKind, ForeignRecord>

export const hubspotProperties = (kind: ImportKind): string[] => Object.values(names[kind])

/** "LEISURE_TRAVEL_TOURISM", as it is chosen there from a list, in words. */
const inWords = (choice: string) => {
  const words = choice.toLowerCase().replaceAll('_', ' ')
  return words.charAt(0).toUpperCase() + words.slice(1)
}

export function hubspotRecord(kind: ImportKind, properties: Properties): ForeignRecord {
  const record: ForeignRecord = Object.fromEntries(
    Object.entries(names[kind]).map(([field, name]) => [field, properties[name]]),
  )
  if (record.industry && /^[A-Z_]+$/.test(record.industry)) record.industry = inWords(record.industry)
  return record
}
