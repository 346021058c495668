import { text, type Text } from '~/packages/core/text'

/** What the AI knows of the business, as it stands in four pages of the wiki. */
export type BrainProfile = {
  company_name: string
  industry: string
  business_type: string
  naics_code: string
  country: string
  iso_country: string
  primary_location: string
  primary_city: string
  website: string
  phone: string
  email: string
  customer_type: string
  delivery_model: string
  location_type: string
  team_size: string
  business_hours: string
  years_in_business: string
  social_links: string
  business_description: string
  offering_type: string
  services_offered: string[]
  products_offered: string[]
  pricing_model: string
  brand_voice: string
  formal_level: number | null
  tone_guidelines: string
  compliance_frameworks: string[]
  markets_served: string[]
}

export type BrainField = keyof BrainProfile
export type BrainFile = 'Business-Profile' | 'Services-Pricing' | 'Brand-Voice' | 'Compliance-Rules'

type Field = {
  /** As it stands in the file, which is English for every AI that reads it. */
  label: string
  field: BrainField
  /** A line for each value. */
  isList?: boolean
  /** How much the AI can do with it; what weighs nothing is never missing. */
  weight: number
  words: Text
}

const field = (name: BrainField, label: string, weight: number, isList = false): Field => ({
  label,
  field: name,
  weight,
  isList,
  words: text(`profile:fields.${name}`, label),
})

/** The files with their fields, in the order in which people read them. */
export const brainFiles: Record<BrainFile, Field[]> = {
  'Business-Profile': [
    field('company_name', 'Company Name', 14),
    field('industry', 'Industry', 14),
    field('business_type', 'Business Type', 1),
    field('naics_code', 'NAICS Code', 0),
    field('country', 'Country', 3),
    field('primary_location', 'Primary Location', 1),
    field('primary_city', 'City', 1),
    field('website', 'Website', 1),
    field('phone', 'Phone', 0),
    field('email', 'Email', 0),
    field('customer_type', 'Customer Type', 3),
    field('delivery_model', 'Delivery Model', 1),
    field('location_type', 'Location Type', 0),
    field('team_size', 'Team Size', 1),
    field('years_in_business', 'Years in Business', 0),
    field('business_hours', 'Opening Hours', 0),
    field('social_links', 'Social Links', 0),
    field('business_description', 'Description', 14),
  ],
  'Services-Pricing': [
    field('offering_type', 'Offering Type', 1),
    field('services_offered', 'Services Offered', 14, true),
    field('products_offered', 'Products Offered', 1, true),
    field('pricing_model', 'Pricing Model', 12),
  ],
  'Brand-Voice': [
    field('brand_voice', 'Brand Voice', 2),
    field('formal_level', 'Formality Level', 1),
    field('tone_guidelines', 'Tone Guidelines', 1),
  ],
  'Compliance-Rules': [
    field('compliance_frameworks', 'Active Compliance Frameworks', 2, true),
    field('markets_served', 'Markets Served', 12),
  ],
}

export const brainFileNames = Object.keys(brainFiles) as BrainFile[]

export const emptyProfile: BrainProfile = {
  company_name: '',
  industry: '',
  business_type: '',
  naics_code: '',
  country: '',
  iso_country: '',
  primary_location: '',
  primary_city: '',
  website: '',
  phone: '',
  email: '',
  customer_type: '',
  delivery_model: '',
  location_type: '',
  team_size: '',
  business_hours: '',
  years_in_business: '',
  social_links: '',
  business_description: '',
  offering_type: '',
  services_offered: [],
  products_offered: [],
  pricing_model: '',
  brand_voice: '',
  formal_level: null,
  tone_guidelines: '',
  compliance_frameworks: [],
  markets_served: [],
}

const oneLine = (words: string) => words.replaceAll(/\s+/g, ' ').trim()

function valueOf(profile: BrainProfile, { field: name }: Field): string {
  const value = profile[name]
  if (name === 'country') return [profile.country, profile.iso_country && `(${profile.iso_country})`].join(' ').trim()
  if (name === 'formal_level') return profile.formal_level === null ? '' : `${profile.formal_level}/10`
  return Array.isArray(value) ? value.join(', ') : oneLine(String(value ?? ''))
}

export type BrainBlock = { block_type: string; content: { text: string } }

/** A file as blocks of a page: a line for each field that is known, and one for each value of a list. */
export function blocksOf(file: BrainFile, profile: BrainProfile): BrainBlock[] {
  const lines = brainFiles[file].flatMap((one): BrainBlock[] => {
    const value = profile[one.field]
    if (one.isList && Array.isArray(value)) {
      const values = value.map(oneLine).filter(Boolean)
      return values.length === 0
        ? []
        : [
            { block_type: 'paragraph', content: { text: `${one.label}:` } },
            ...values.map((words) => ({ block_type: 'bullet_list', content: { text: words } })),
          ]
    }
    const words = valueOf(profile, one)
    return words ? [{ block_type: 'paragraph', content: { text: `${one.label}: ${words}` } }] : []
  })
  return [{ block_type: 'heading1', content: { text: file.replace('-', ' ') } }, ...lines]
}

const isLabel = (line: string, label: string) => line.toLowerCase().startsWith(`${label.toLowerCase()}:`)

/** Marks that people and older files put around labels and values. */
const clean = (line: string) =>
  line
    .replaceAll('**', '')
    .replace(/^(?:[-*•]|\d+\.)\s+/, '')
    .trim()

const isBullet = (line: string) => /^(?:[-*•]|\d+\.)\s/.test(line)

/** The values of a list, each on its line, up to what is none of them. */
function linesBelow(lines: string[], at: number, labels: string[]): string[] {
  const below = lines.slice(at + 1)
  const isMarked = isBullet(below.find((line) => line.trim()) ?? '')
  const end = below.findIndex(
    (line) =>
      line.startsWith('#') ||
      labels.some((label) => isLabel(clean(line), label)) ||
      (line.trim() !== '' && isBullet(line) !== isMarked),
  )
  return end === -1 ? below : below.slice(0, end)
}

/** Which lines of a file hold the profile. All others were written by people, and stay. */
export function profileLines(file: BrainFile, lines: string[]): boolean[] {
  const labels = brainFiles[file].map(({ label }) => label)
  const own = lines.map((line) => !line.trim() || line === `# ${file.replace('-', ' ')}`)
  for (const [at, line] of lines.entries()) {
    const words = clean(line)
    const known = brainFiles[file].find(({ label }) => isLabel(words, label))
    if (!known) continue
    const isOpenList = known.isList && words.length === known.label.length + 1
    own.fill(true, at, at + 1 + (isOpenList ? linesBelow(lines, at, labels).length : 0))
  }
  return own
}

/** The value after a label, or the lines below it up to the next one. */
function readField(lines: string[], labels: string[], { label, isList }: Field): string[] {
  const at = lines.findIndex((line) => isLabel(clean(line), label))
  if (at === -1) return []
  const own = clean(lines[at] ?? '')
    .slice(label.length + 1)
    .trim()
  if (!isList) return own ? [own] : []
  if (own)
    return own
      .split(/[,;]/)
      .map((value) => value.trim())
      .filter(Boolean)
  return linesBelow(lines, at, labels).map(clean).filter(Boolean)
}

/** What the four files say. What is missing stays empty. */
export function parseBrainProfile(contents: Partial<Record<BrainFile, string>>): BrainProfile {
  const profile: BrainProfile = { ...emptyProfile }
  for (const name of brainFileNames) {
    const lines = (contents[name] ?? '').split('\n')
    const labels = brainFiles[name].map(({ label }) => label)
    for (const one of brainFiles[name]) {
      const values = readField(lines, labels, one)
      const [value = ''] = values
      const known = profile[one.field]
      if (one.field === 'country') {
        const [, country, code] = /^(.*?)\s*\(([A-Z]{2})\)$/.exec(value) ?? []
        Object.assign(profile, { country: (country ?? value).trim(), iso_country: code ?? '' })
      } else if (one.field === 'formal_level') {
        const [, level] = /^(\d+)\/10$/.exec(value) ?? []
        profile.formal_level = level === undefined ? null : Number(level)
      } else if (one.field === 'markets_served') {
        profile.markets_served = value
          .split(',')
          .map((market) => market.trim())
          .filter(Boolean)
      } else if (one.field === 'customer_type') profile.customer_type = value.toLowerCase()
      else if (Array.isArray(known)) Object.assign(profile, { [one.field]: values })
      else Object.assign(profile, { [one.field]: value })
    }
  }
  profile.delivery_model ||=
    readField((contents['Services-Pricing'] ?? '').split('\n'), [], {
      ...field('delivery_model', 'Delivery Model', 0),
    })[0] ?? ''
  return profile
}

export type MissingField = { field: BrainField; file: BrainFile; weight: number; words: Text }

/** How much of what matters is known, and what is missing, the most useful first. */
export function scoreBrainCompleteness(profile: BrainProfile) {
  const isKnown = ({ field: name }: Field) => {
    const value = profile[name]
    return Array.isArray(value) ? value.length > 0 : value !== null && value !== ''
  }
  const sum = (fields: Field[]) => fields.reduce((total, { weight }) => total + weight, 0)
  const all = Object.values(brainFiles).flat()
  const missingFields = brainFileNames
    .flatMap((file) =>
      brainFiles[file]
        .filter((one) => one.weight > 0 && !isKnown(one))
        .map((one): MissingField => ({ field: one.field, file, weight: one.weight, words: one.words })),
    )
    .toSorted((a, b) => b.weight - a.weight)
  const percentOf = (fields: Field[]) => Math.round((100 * sum(fields.filter(isKnown))) / sum(fields))
  return {
    overallPercent: percentOf(all),
    missingFields,
    fileScores: Object.fromEntries(brainFileNames.map((file) => [file, percentOf(brainFiles[file])])),
  }
}
