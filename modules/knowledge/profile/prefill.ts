import { zoneName } from '~/packages/core/calendar/zoneName'
import { typedList } from '~/packages/core/languages/typedList'
import { countryCode } from '~/packages/core/countries'
import { text, type Text } from '~/packages/core/text'
import type { BrainProfile } from '~/modules/knowledge/services/profile/brainFiles'

/** What the website says, as `analyze-website` answers. */
export type CrawlResult = {
  companyName?: string
  industry?: string
  description?: string
  address?: string
  pricing?: string
  teamSize?: string
  targetAudience?: string
  hours?: string
  tone?: string
  phone?: string
  email?: string
  socialLinks?: string
  yearsInBusiness?: string
  servicesList?: string[]
}

type Mapped = { from: keyof CrawlResult; field: keyof BrainProfile; label: Text }

const crawlMapping: Mapped[] = [
  { from: 'companyName', field: 'company_name', label: text('profile:fields.company_name', 'Company Name') },
  { from: 'industry', field: 'industry', label: text('profile:fields.industry', 'Industry') },
  {
    from: 'description',
    field: 'business_description',
    label: text('profile:fields.business_description', 'Description'),
  },
  { from: 'address', field: 'primary_location', label: text('profile:fields.primary_location', 'Primary Location') },
  {
    from: 'servicesList',
    field: 'services_offered',
    label: text('profile:fields.services_offered', 'Services Offered'),
  },
  { from: 'pricing', field: 'pricing_model', label: text('profile:fields.pricing_model', 'Pricing Model') },
  { from: 'targetAudience', field: 'customer_type', label: text('profile:fields.customer_type', 'Customer Type') },
  { from: 'teamSize', field: 'team_size', label: text('profile:fields.team_size', 'Team Size') },
  { from: 'phone', field: 'phone', label: text('profile:fields.phone', 'Phone') },
  { from: 'email', field: 'email', label: text('profile:fields.email', 'Email') },
  { from: 'hours', field: 'business_hours', label: text('profile:fields.business_hours', 'Opening Hours') },
  { from: 'tone', field: 'brand_voice', label: text('profile:fields.brand_voice', 'Brand Voice') },
  { from: 'socialLinks', field: 'social_links', label: text('profile:fields.social_links', 'Social Links') },
  {
    from: 'yearsInBusiness',
    field: 'years_in_business',
    label: text('profile:fields.years_in_business', 'Years in Business'),
  },
]

const isList = (field: keyof BrainProfile) => field === 'services_offered'
const written = (value: string | number | string[] | null | undefined): string =>
  (Array.isArray(value) ? value.join(', ') : String(value ?? '')).trim()
const plain = (words: string) =>
  words
    .toLowerCase()
    .replaceAll(/[\s.,;:&-]+/g, ' ')
    .trim()

export type Proposal = { field: keyof BrainProfile; label: Text; value: string; workspaceValue?: string }

/** What the website says against what is known: where both differ, and what it adds. */
export function compareCrawlWithWorkspace(crawl: CrawlResult, known: Partial<BrainProfile>) {
  const conflicts: Proposal[] = []
  const extractions: Proposal[] = []
  for (const { from, field, label } of crawlMapping) {
    const value = written(crawl[from])
    const workspaceValue = written(known[field])
    if (!value) continue
    if (!workspaceValue) extractions.push({ field, label, value })
    else if (plain(workspaceValue) !== plain(value)) conflicts.push({ field, label, value, workspaceValue })
  }
  return { conflicts, extractions }
}

/** Proposals as the profile has them. */
export const acceptedFacts = (proposals: Proposal[]): Partial<BrainProfile> =>
  Object.fromEntries(proposals.map(({ field, value }) => [field, isList(field) ? typedList(value) : value]))

export type ConsistencyWarning = {
  field: 'country' | 'company_name' | 'region'
  message: Text
  values: { source: Text; value: string }[]
  suggestion: Text
}

export type Facts = {
  jurisdiction?: string
  addressCountry?: string
  timezone?: string
  workspaceName?: string
  /** Of the first company. */
  legalName?: string
  businessName?: string
  company?: string
}

const jurisdictionSource = text('profile:source.jurisdiction', 'Workspace jurisdiction')

/** The name of a country in the reader's language. */
const nameOf = (code: string, language: string) =>
  new Intl.DisplayNames([language], { type: 'region' }).of(code) ?? code

export function checkJurisdictionCountry(facts: Facts, warnings: ConsistencyWarning[], language = 'en'): void {
  const [legal, address] = [facts.jurisdiction, facts.addressCountry].map((name) => name && countryCode(name))
  if (!legal || !address || legal === address) return
  warnings.push({
    field: 'country',
    message: text('profile:warning.country', 'Legal jurisdiction and company address country differ'),
    values: [
      { source: jurisdictionSource, value: nameOf(legal, language) },
      { source: text('profile:source.address', 'Company address'), value: nameOf(address, language) },
    ],
    suggestion: text(
      'profile:warning.countryText',
      'Which country should the AI Brain use for compliance? Select the one where you are legally registered.',
    ),
  })
}

export function checkCompanyNames(facts: Facts, warnings: ConsistencyWarning[]): void {
  const values = [
    { source: text('profile:source.workspace', 'Workspace name'), value: facts.workspaceName ?? '' },
    { source: text('profile:source.legalName', 'Company'), value: facts.legalName ?? '' },
    { source: text('profile:source.businessName', 'User profile (business name)'), value: facts.businessName ?? '' },
    { source: text('profile:source.company', 'User profile (company)'), value: facts.company ?? '' },
  ].filter(({ value }) => value.trim())
  if (new Set(values.map(({ value }) => value.trim().toLowerCase())).size < 2) return
  warnings.push({
    field: 'company_name',
    message: text('profile:warning.names', 'Multiple company names found across your workspace data'),
    values,
    suggestion: text(
      'profile:warning.namesText',
      'Which is the legal name to use for AI Brain? We found different names in your workspace and profile.',
    ),
  })
}

type Zoned = Intl.Locale & { getTimeZones?: () => string[]; timeZones?: string[] }

/** The parts of the world in which a country has its clocks, as "Europe". */
function regionsOf(country: string): string[] {
  const locale: Zoned = new Intl.Locale('und', { region: country })
  const zones = locale.getTimeZones?.() ?? locale.timeZones ?? []
  return [...new Set(zones.map((zone) => zone.split('/')[0] ?? ''))]
}

export function checkTimezoneRegion(facts: Facts, warnings: ConsistencyWarning[], language = 'en'): void {
  const { timezone = '', jurisdiction = '' } = facts
  const country = countryCode(jurisdiction)
  const regions = country ? regionsOf(country) : []
  const [own] = timezone.split('/')
  if (!country || !timezone.includes('/') || regions.length === 0 || regions.includes(own ?? '')) return
  warnings.push({
    field: 'region',
    message: text('profile:warning.region', 'Your timezone and legal jurisdiction are in different regions'),
    values: [
      { source: text('profile:source.timezone', 'User timezone'), value: `${zoneName(timezone, language)} (${own})` },
      { source: jurisdictionSource, value: `${nameOf(country, language)} (${regions[0]})` },
    ],
    suggestion: text(
      'profile:warning.regionText',
      'This is fine if you operate remotely, but verify your legal jurisdiction matches where your business is registered.',
    ),
  })
}

export function consistencyWarnings(facts: Facts, language?: string): ConsistencyWarning[] {
  const warnings: ConsistencyWarning[] = []
  checkJurisdictionCountry(facts, warnings, language)
  checkCompanyNames(facts, warnings)
  checkTimezoneRegion(facts, warnings, language)
  return warnings
}
