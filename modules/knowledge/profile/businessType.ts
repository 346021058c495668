type BusinessType =
  | 'TECH_PRODUCT'
  | 'PROFESSIONAL_SERVICE'
  | 'SAAS'
  | 'ECOMMERCE'
  | 'CONSULTANCY'
  | 'AGENCY'
  | 'HEALTHCARE'
  | 'HOSPITALITY'
  | 'EDUCATION'
  | 'LOCAL_SERVICE'
  | 'MANUFACTURING'
  | 'GENERAL'

/** Industries by their code in the North American register. */
const codes: Record<string, BusinessType> = {
  '454110': 'ECOMMERCE',
  '541611': 'CONSULTANCY',
  '541810': 'AGENCY',
}
/** Whole sectors, by how their codes begin. */
const sectors: Record<string, BusinessType> = {
  '23': 'LOCAL_SERVICE',
  '31': 'MANUFACTURING',
  '32': 'MANUFACTURING',
  '33': 'MANUFACTURING',
  '51': 'TECH_PRODUCT',
  '54': 'PROFESSIONAL_SERVICE',
  '61': 'EDUCATION',
  '62': 'HEALTHCARE',
  '72': 'HOSPITALITY',
  '81': 'LOCAL_SERVICE',
}
const words: [RegExp, BusinessType][] = [
  [/saas|software as a service/, 'SAAS'],
  [/e-?commerce|online store/, 'ECOMMERCE'],
  [/consulting|consultancy/, 'CONSULTANCY'],
  [/agency/, 'AGENCY'],
  [/clinic|medical|dental|therapy/, 'HEALTHCARE'],
  [/restaurant|hotel|cafe|catering|hospitality/, 'HOSPITALITY'],
  [/school|university|tutoring|education|training|academy/, 'EDUCATION'],
  [/plumber|electrician|cleaning/, 'LOCAL_SERVICE'],
  [/manufacturing|factory/, 'MANUFACTURING'],
]

/** What kind of business it is, by its industry and, where that says nothing, by its description. */
export function mapBusinessType(industryCode: string, description: string): BusinessType {
  const code = industryCode.trim()
  if (code.startsWith('TECH-')) return 'TECH_PRODUCT'
  if (code.startsWith('MODERN-')) return 'PROFESSIONAL_SERVICE'
  const bySector = sectors[code] ?? (code.length >= 4 ? sectors[code.slice(0, 2)] : undefined)
  const said = description.toLowerCase()
  return codes[code] ?? bySector ?? words.find(([sign]) => sign.test(said))?.[1] ?? 'GENERAL'
}

/** The same as people write it; nothing where it would say nothing. */
export function writtenBusinessType(type: BusinessType): string {
  if (type === 'GENERAL') return ''
  if (type === 'SAAS') return 'SaaS'
  const name = type.replace('_', ' ').toLowerCase()
  return name.charAt(0).toUpperCase() + name.slice(1)
}
