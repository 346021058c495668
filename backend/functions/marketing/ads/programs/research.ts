import * as v from 'valibot'
import { adButtons } from '~/packages/core/marketing/adButtons'
import type { AdProgramSpec, CreativeText } from '~/packages/core/marketing/programs/adProgramSpec'
import type { GeneratedAdProgram } from '~/packages/core/marketing/programs/generatedProgram'
import { daysOfProgram } from '~/packages/core/marketing/programs/splitProgramBudget'

/** What is known of the company, by the names of the business profile. */
export type Profile = Partial<Record<string, string[]>>

/** "Company Name: Halden Ceramics", and lists as lines that begin with a dash below their name. */
export function readProfile(text: string): Profile {
  const profile: Profile = {}
  let current = ''
  for (const line of text.split('\n').slice(0, 500)) {
    const at = line.indexOf(': ')
    if (line.startsWith('- ')) profile[current]?.push(line.slice(2).trim())
    else if (at > 0) {
      current = line.slice(0, at)
      profile[current] = [line.slice(at + 2).trim()]
    } else if (line.endsWith(':')) {
      current = line.slice(0, -1)
      profile[current] = []
    }
  }
  return profile
}

export type Site = { companyName?: string; description?: string; industry?: string }

/** Claims that trades may not make in ads without proof, in whichever country. */
const restricted: [trade: RegExp, claims: string[]][] = [
  [/health|medic|clinic|pharma|dental|supplement/i, ['Cures or guarantees of healing', 'Before-and-after photos']],
  [/financ|invest|bank|loan|credit|insur|crypto/i, ['Guaranteed returns', 'Loans without a check of credit']],
  [/food|drink|restaurant|cafe|wine|beer/i, ['Effects on health without an approved claim']],
  [/real estate|housing|property|rental/i, ['Who may live there, by age, gender or family']],
  [/recruit|staffing|employment|jobs/i, ['Who may apply, by age, gender or family']],
]
const always = [
  '"The best" or "number one" without proof',
  'Discounts that are not offered',
  'Awards that were not won',
]

/** A text that fits, or its first part that can stand alone. Half a sentence is no ad. */
function phraseOf(text: string, longest: number): string[] {
  if (text.length <= longest) return [text]
  const [first = ''] = text.split(/[,;:–]/, 1)
  return first.length <= longest ? [first.trim()] : []
}

const sentencesOf = (text: string) =>
  text
    .split(/(?<=[.!?])\s/)
    .map((one) => one.trim())
    .filter(Boolean)

type Known = { profile: Profile; site: Site; website: string; goal: string; kit?: string }

/** A program by rules alone: nothing stands in it that the website or the profile does not say. */
export function proposeProgram({ profile, site, website, goal, kit }: Known): GeneratedAdProgram {
  const said = (name: string) => profile[name]?.[0] ?? ''
  const company =
    site.companyName || said('Company Name') || kit || URL.parse(website)?.host.replace(/^www\./, '') || ''
  const description = site.description || said('Business Description')
  const industry = site.industry || said('Industry')
  const offers = [...(profile['Products Offered'] ?? []), ...(profile['Services Offered'] ?? [])].slice(0, 8)
  const sentences = sentencesOf(description)
  const city = said('City')
  const headlines = [company, ...offers, city && `${company}, ${city}`, ...sentences]
    .filter(Boolean)
    .flatMap((text) => phraseOf(text, 30))
  const descriptions = [...sentences, ...offers.map((one) => `${one} – ${company}`)].flatMap((text) =>
    phraseOf(text, 90),
  )
  const claims = restricted.flatMap(([trade, some]) => (trade.test(`${industry} ${description}`) ? some : []))
  return {
    productName: company,
    brandSummary: {
      companyDescription: description,
      idealCustomerProfile: said('Customer Type'),
      industryVertical: industry,
      keyBenefits: offers,
      differentiators: [],
      brandTone: said('Brand Voice') || 'professional',
    },
    creativeBundle: {
      headlines: [...new Set(headlines)].slice(0, 10),
      descriptions: [...new Set(descriptions)].slice(0, 5),
      primaryTexts: description ? [description.slice(0, 300)] : [],
      hooks: [],
      mediaConceptSuggestions: [],
      ctaOptions: [goal === 'purchases' ? 'Shop Now' : 'Learn More'],
    },
    landingPages: [website],
    budgetAllocation: [],
    compliance: { restrictedClaims: [...claims, ...always], disclaimers: [], industryFlags: [], notes: '' },
    campaignStructure: { campaigns: [], namingConvention: '' },
  }
}

const texts = v.fallback(v.array(v.pipe(v.string(), v.trim(), v.nonEmpty())), [])
const words = v.fallback(v.string(), '')

/** What the provider words better; whatever it leaves out stays as it was. */
export const wording = v.object({
  headlines: texts,
  descriptions: texts,
  primary_texts: texts,
  company_description: words,
  ideal_customer: words,
  restricted_claims: texts,
  button: v.fallback(v.picklist([...adButtons, '']), ''),
})

export const wordingTask = `You plan ads for a company. Answer only with JSON:
{"headlines": [8 different ones of at most 30 characters], "descriptions": [4 different ones of at most 90 characters],
"primary_texts": [3 different ones of at most 125 characters], "company_description": "two sentences", "ideal_customer": "a few words",
"restricted_claims": [what this company must not claim in ads, at most 6], "button": one of ${adButtons.join(', ')}}.
Write in the language of the website. Say nothing that is not known of the company: no prices, no discounts, no awards.`

export function reword(program: GeneratedAdProgram, said: v.InferOutput<typeof wording>): GeneratedAdProgram {
  const { brandSummary, creativeBundle, compliance } = program
  const orElse = (some: string[], before: string[] = []) => (some.length > 0 ? some : before)
  return {
    ...program,
    brandSummary: {
      ...brandSummary,
      companyDescription: said.company_description || brandSummary?.companyDescription,
      idealCustomerProfile: said.ideal_customer || brandSummary?.idealCustomerProfile,
    },
    creativeBundle: {
      ...creativeBundle,
      headlines: orElse(said.headlines, creativeBundle?.headlines),
      descriptions: orElse(said.descriptions, creativeBundle?.descriptions),
      primaryTexts: orElse(said.primary_texts, creativeBundle?.primaryTexts),
      ctaOptions: said.button ? [said.button] : creativeBundle?.ctaOptions,
    },
    compliance: {
      ...compliance,
      restrictedClaims: [...new Set([...said.restricted_claims, ...(compliance?.restrictedClaims ?? [])])],
    },
  }
}

const dayMs = 86_400_000
/** What people begin with for a network and a day, where money counts otherwise than in euros. */
const usualDay: Record<string, number> = { NOK: 200, SEK: 200, DKK: 150, JPY: 3000, INR: 1500, MXN: 400, ZAR: 350 }

/**
 * Thirty days from today, as much for each network and day as people usually begin with. What somebody has typed stays, and fits below
 * what a day may cost.
 */
function proposeBudget({ budget, guardrails }: AdProgramSpec, networks: number, now: number) {
  const usual = (usualDay[budget.currency] ?? 20) * Math.max(networks, 1)
  const dayAfter = (days: number) => new Date(now + days * dayMs).toISOString().slice(0, 10)
  const startDate = budget.startDate ?? dayAfter(0)
  const endDate = budget.endDate ?? (budget.startDate ? null : dayAfter(29))
  const days = budget.type === 'lifetime' ? (daysOfProgram({ ...budget, startDate, endDate }) ?? 30) : 1
  const totalBudget = budget.totalBudget ?? usual * days
  const maxDailySpend = guardrails.maxDailySpend ?? Math.ceil(Math.max(usual, totalBudget / days) * 1.2)
  return {
    budget: { ...budget, totalBudget, startDate, endDate },
    guardrails: { ...guardrails, maxDailySpend },
  }
}

type Wish = { website: string; goal: string; networks: number }

/** The sections of a program as a proposal fills them. What somebody has written already stays. */
export function fillSpec(spec: AdProgramSpec, program: GeneratedAdProgram, wish: Wish, now = Date.now()) {
  const { website, goal, networks } = wish
  const { brandSummary, creativeBundle, productName } = program
  const everywhere = ['google', 'meta', 'linkedin', 'tiktok']
  const library = (before: CreativeText[], proposed: string[] = []) =>
    before.length > 0 ? before : proposed.map((text) => ({ text, platforms: everywhere }))
  const { brand, creative, objective } = spec
  return {
    brand: {
      ...brand,
      websiteUrl: website,
      productName: brand.productName || productName || '',
      valueProposition: brand.valueProposition || sentencesOf(brandSummary?.companyDescription ?? '')[0] || '',
    },
    objective: { ...objective, primary: goal },
    ...proposeBudget(spec, networks, now),
    creative: {
      ...creative,
      headlineLibrary: library(creative.headlineLibrary, creativeBundle?.headlines),
      descriptionLibrary: library(creative.descriptionLibrary, creativeBundle?.descriptions),
      primaryTextLibrary: library(creative.primaryTextLibrary, creativeBundle?.primaryTexts),
      landingPages: creative.landingPages.length > 0 ? creative.landingPages : [{ url: website, utmParams: {} }],
      ctaOptions: creative.ctaOptions?.length ? creative.ctaOptions : creativeBundle?.ctaOptions,
    },
  } satisfies Partial<AdProgramSpec>
}
