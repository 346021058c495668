/** Rules for recordings that hold in a country or for a trade. Their names are the same in every language. */
export const complianceFrameworks = [
  'GDPR',
  'HIPAA',
  'PIPEDA',
  'PHIPA',
  'Privacy Act 1988',
  'SOX',
  'ABA Model Rules',
  'SRA Standards',
  'LSUC Rules',
] as const
export type ComplianceFramework = (typeof complianceFrameworks)[number]

export const accountTypes = ['business', 'healthcare', 'legal', 'education', 'personal'] as const
export type AccountType = (typeof accountTypes)[number]
export const industryVerticals = [
  'general',
  'sales',
  'hr',
  'financial',
  'medical_general',
  'legal_corporate',
  'education',
] as const
export type IndustryVertical = (typeof industryVerticals)[number]

/** The members of the European Union, and those of the European Economic Area, where its rules for data hold as well. */
const europeanUnion = 'AT BE BG CY CZ DE DK EE ES FI FR GR HR HU IE IT LT LU LV MT NL PL PT RO SE SI SK IS LI NO'.split(
  ' ',
)

const ofLawyers: Record<string, ComplianceFramework> = { US: 'ABA Model Rules', GB: 'SRA Standards', CA: 'LSUC Rules' }

export function complianceFrameworksFor(country: string, accountType: string, industry: string): ComplianceFramework[] {
  const found: (ComplianceFramework | false | undefined)[] = [
    (europeanUnion.includes(country) || country === 'GB') && 'GDPR',
    country === 'US' && accountType === 'healthcare' && 'HIPAA',
    country === 'CA' && 'PIPEDA',
    country === 'CA' && accountType === 'healthcare' && 'PHIPA',
    country === 'AU' && 'Privacy Act 1988',
    country === 'US' && industry === 'financial' && 'SOX',
    accountType === 'legal' && ofLawyers[country],
  ]
  return found.filter((one) => one !== false && one !== undefined)
}

/** Addresses behind which several people read. */
const mailboxes = new Set(
  'info contact hello hi admin administrator office support sales help mail team post kontakt noreply billing accounts invoice hr jobs press marketing webmaster postmaster service reception'.split(
    ' ',
  ),
)

/** "Jane Doe" for jane.doe@halden.example; nothing where the address names nobody. */
export function nameFromEmail(email: string): string {
  const local = email.split('@')[0]?.split('+')[0] ?? ''
  const lower = local.toLowerCase()
  if (mailboxes.has(lower) || mailboxes.has(lower.replaceAll('-', ''))) return ''
  const parts = local.split(/[._-]/).filter(Boolean)
  if (parts.some((part) => /\d/.test(part))) return ''
  return parts.map((part) => part.charAt(0).toUpperCase() + part.slice(1).toLowerCase()).join(' ')
}
