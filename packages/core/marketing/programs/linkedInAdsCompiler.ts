import type { AdProgramSpec } from './adProgramSpec'
import {
  buildUtmUrl,
  compiled,
  dropOtherMedia,
  listsFor,
  mediaFor,
  noFindings,
  textsFor,
  type FieldMapping,
  type PlatformCompiler,
} from './platformCompiler'
import { budgetAt } from './splitProgramBudget'

export type LinkedInPayload = {
  campaign: {
    name: string
    status: 'PAUSED'
    objectiveType: string
    dailyBudget: { amount: number; currencyCode: string }
    startDate?: string
    endDate?: string
    /** One campaign reaches all groups of people together. */
    targetingCriteria: {
      geo: AdProgramSpec['targeting']['geo']['included']
      ageMin?: number
      ageMax?: number
      genders: string[]
      interests: string[]
      audiences: string[]
    }
  }
  creatives: { variables: { title: string; text: string }; landingPage: string; callToAction: string }[]
}

/** Where nothing counts what happens on a page, visits are what LinkedIn can bring. */
const objectives: Record<string, string> = { awareness: 'BRAND_AWARENESS', traffic: 'WEBSITE_VISIT' }

const mostAds = 5

const mappings: FieldMapping[] = [
  { canonicalField: 'brand.productName', platformField: 'campaign.name', required: true },
  { canonicalField: 'objective.primary', platformField: 'campaign.objectiveType' },
  { canonicalField: 'budget.totalBudget', platformField: 'campaign.dailyBudget.amount' },
  { canonicalField: 'budget.currency', platformField: 'campaign.dailyBudget.currencyCode' },
  { canonicalField: 'targeting.geo', platformField: 'campaign.targetingCriteria' },
  { canonicalField: 'creative.headlineLibrary', platformField: 'creatives.variables.title' },
  { canonicalField: 'creative.descriptionLibrary', platformField: 'creatives.variables.text' },
]

function buildCriteria(spec: AdProgramSpec, fieldsMapped: string[]) {
  const { geo, personas } = spec.targeting
  const audiences = listsFor(spec, 'linkedin')
  fieldsMapped.push('targeting.geo')
  if (personas.length > 0) fieldsMapped.push('targeting.personas')
  if (audiences.length > 0) fieldsMapped.push('targeting.audienceLists')
  const demographics = personas.map((one) => one.demographics)
  const genders = [...new Set(demographics.flatMap((one) => one.genders))]
  // Whoever is meant by no interest would be left out by those of another group.
  const isNarrow = personas.every(({ interests }) => interests.length > 0)
  return {
    geo: geo.included,
    ...(demographics.length > 0 && {
      ageMin: Math.min(...demographics.map(({ ageMin }) => ageMin)),
      ageMax: Math.max(...demographics.map(({ ageMax }) => ageMax)),
    }),
    genders: genders.length === 1 ? genders : ['all'],
    interests: isNarrow ? [...new Set(personas.flatMap(({ interests }) => interests))] : [],
    audiences,
  }
}

function buildCreatives(spec: AdProgramSpec, fieldsMapped: string[]): LinkedInPayload['creatives'] {
  const { brand, creative } = spec
  const titles = textsFor(creative.headlineLibrary, 'linkedin')
  const texts = textsFor(creative.descriptionLibrary, 'linkedin')
  fieldsMapped.push('creative.headlineLibrary', 'creative.descriptionLibrary', 'creative.landingPages')
  const [page] = creative.landingPages
  const landingPage = page ? buildUtmUrl(page.url, page.utmParams) : (brand.websiteUrl ?? '')
  const pictures = mediaFor(spec, 'linkedin').length
  return Array.from({ length: Math.min(Math.max(titles.length, pictures), mostAds) }, (_, at) => ({
    variables: {
      title: titles[at % Math.max(titles.length, 1)] ?? '',
      text: texts[at % Math.max(texts.length, 1)] ?? brand.valueProposition ?? '',
    },
    landingPage,
    callToAction: creative.ctaOptions?.[0] ?? 'Learn More',
  }))
}

export const LinkedInAdsCompiler = {
  compile(spec: AdProgramSpec) {
    const { brand, budget, objective, targeting } = spec
    const found = noFindings()
    found.fieldsMapped.push('brand.productName', 'objective.primary', 'budget.totalBudget', 'budget.currency')
    const campaign: LinkedInPayload['campaign'] = {
      name: `${brand.productName ?? ''} - ${objective.primary}`,
      status: 'PAUSED',
      objectiveType: objectives[objective.primary] ?? 'WEBSITE_VISIT',
      dailyBudget: { amount: budgetAt(spec, 'linkedin').daily, currencyCode: budget.currency },
      ...(budget.startDate && { startDate: budget.startDate.split('T')[0] }),
      ...(budget.endDate && { endDate: budget.endDate.split('T')[0] }),
      targetingCriteria: buildCriteria(spec, found.fieldsMapped),
    }
    const creatives = buildCreatives(spec, found.fieldsMapped)
    if (targeting.keywordGroups?.length) found.fieldsDropped.push('targeting.keywordGroups (not supported on LinkedIn)')
    dropOtherMedia(spec, 'linkedin', 'LinkedIn', found.fieldsDropped)
    return compiled<LinkedInPayload>({ campaign, creatives }, found)
  },
  getFieldMappings: () => mappings,
} satisfies PlatformCompiler<LinkedInPayload>
