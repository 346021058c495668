import type { AdProgramSpec } from './adProgramSpec'
import {
  buildUtmUrl,
  compiled,
  dropOtherMedia,
  listsFor,
  mediaFor,
  narrowedDevices,
  noFindings,
  textsFor,
  type FieldMapping,
  type PlatformCompiler,
} from './platformCompiler'
import { issue, resultOf, type SpecIssue, type SpecValidationResult } from './specIssues'
import { budgetAt } from './splitProgramBudget'

type Key = { key: string }

export type MetaTargeting = {
  geo_locations: { countries: string[]; regions: Key[]; cities: Key[] }
  device_platforms?: string[]
  facebook_positions?: string[]
  instagram_positions?: string[]
  custom_audiences?: { id: string }[]
  age_min?: number
  age_max?: number
  genders?: number[]
  interests?: { id: string; name: string }[]
}
export type MetaAdSet = {
  name: string
  status: 'PAUSED'
  billing_event: 'IMPRESSIONS'
  optimization_goal: string
  start_time?: string
  end_time?: string
  targeting: MetaTargeting
}
type LinkData = {
  message?: string
  name?: string
  description?: string
  image_hash?: string
  link?: string
  call_to_action?: { type: string }
}
type VideoData = { message?: string; title?: string; link_description?: string; call_to_action?: object }
export type MetaAd = {
  name?: string
  creative: { object_story_spec: { link_data?: LinkData; video_data?: VideoData } }
}
export type MetaPayload = {
  campaign: {
    name: string
    objective: string
    status: 'PAUSED'
    special_ad_categories: string[]
    buying_type: 'AUCTION'
    daily_budget: number
    bid_strategy: string
  }
  adSets: MetaAdSet[]
  ads: MetaAd[]
}

const objectives: Record<string, [objective: string, goal: string]> = {
  awareness: ['OUTCOME_AWARENESS', 'REACH'],
  traffic: ['OUTCOME_TRAFFIC', 'LINK_CLICKS'],
}
/** Without a pixel Meta cannot count what happens on a page: then visits are what it can bring. */
const unknownObjective = ['OUTCOME_TRAFFIC', 'LINK_CLICKS'] as const
const mapObjective = (primary: string) => (objectives[primary] ?? unknownObjective)[0]
const mapOptimizationGoal = (primary: string) => (objectives[primary] ?? unknownObjective)[1]
const mapBidStrategy = (_spec: AdProgramSpec) => 'LOWEST_COST_WITHOUT_CAP'
/** In whole units of the currency. */
const getDailyBudget = (spec: AdProgramSpec) => budgetAt(spec, 'meta').daily

/** So many ads are shown beside each other. */
const mostAds = 5

const mappings: FieldMapping[] = [
  { canonicalField: 'brand.productName', platformField: 'campaign.name', required: true },
  { canonicalField: 'objective.primary', platformField: 'campaign.objective' },
  { canonicalField: 'budget.totalBudget', platformField: 'campaign.daily_budget' },
  { canonicalField: 'budget.startDate', platformField: 'adSets.start_time' },
  { canonicalField: 'budget.endDate', platformField: 'adSets.end_time' },
  { canonicalField: 'targeting.geo', platformField: 'adSets.targeting.geo_locations' },
  { canonicalField: 'targeting.personas', platformField: 'adSets.targeting' },
  {
    canonicalField: 'creative.primaryTextLibrary',
    platformField: 'ads.creative.object_story_spec.link_data.message',
  },
  { canonicalField: 'creative.headlineLibrary', platformField: 'ads.creative.object_story_spec.link_data.name' },
  {
    canonicalField: 'creative.descriptionLibrary',
    platformField: 'ads.creative.object_story_spec.link_data.description',
  },
]

function buildTargeting(spec: AdProgramSpec, fieldsMapped: string[], _warnings: SpecIssue[]): MetaTargeting {
  const { geo, placements = [] } = spec.targeting
  const placed = (type: string) => geo.included.filter((place) => place.type === type).map(({ value }) => value)
  fieldsMapped.push('targeting.geo')
  const devices = narrowedDevices(spec)
  if (devices) fieldsMapped.push('targeting.devices')
  const placement = placements.find(({ platform }) => platform === 'meta')
  if (placement) fieldsMapped.push('targeting.placements')
  const positions = (prefix: string) =>
    (placement?.types ?? [])
      .filter((code) => code.startsWith(prefix))
      .map((code) => code.slice(prefix.length).toLowerCase())
  const [facebook, instagram] = [positions('FACEBOOK_'), positions('INSTAGRAM_')]
  const lists = listsFor(spec, 'meta')
  if (lists.length > 0) fieldsMapped.push('targeting.audienceLists')
  return {
    geo_locations: {
      countries: placed('country'),
      regions: placed('region').map((key) => ({ key })),
      cities: placed('city').map((key) => ({ key })),
    },
    ...(devices && { device_platforms: devices }),
    ...(facebook.length > 0 && { facebook_positions: facebook }),
    ...(instagram.length > 0 && { instagram_positions: instagram }),
    ...(lists.length > 0 && { custom_audiences: lists.map((id) => ({ id })) }),
  }
}

function buildAdSets(spec: AdProgramSpec, fieldsMapped: string[], warnings: SpecIssue[]): MetaAdSet[] {
  const { budget, objective, targeting } = spec
  const base = buildTargeting(spec, fieldsMapped, warnings)
  const adSet = (name: string, whom: MetaTargeting): MetaAdSet => ({
    name,
    status: 'PAUSED',
    billing_event: 'IMPRESSIONS',
    optimization_goal: mapOptimizationGoal(objective.primary),
    ...(budget.startDate && { start_time: budget.startDate }),
    ...(budget.endDate && { end_time: budget.endDate }),
    targeting: whom,
  })
  if (targeting.personas.length > 0) fieldsMapped.push('targeting.personas')
  fieldsMapped.push('budget.startDate')
  if (budget.endDate) fieldsMapped.push('budget.endDate')
  if (targeting.personas.length === 0) return [adSet('Default Ad Set', base)]
  return targeting.personas.map(({ name, demographics: { ageMin, ageMax, genders }, interests }) =>
    adSet(name, {
      ...base,
      age_min: ageMin,
      age_max: ageMax,
      ...(!genders.includes('all') && { genders: genders.map((one) => (one === 'male' ? 1 : 2)) }),
      // Their ids are looked up at the network.
      ...(interests && { interests: interests.map((interest) => ({ id: '', name: interest })) }),
    }),
  )
}

/** As many ads as there are texts or pictures; whichever are fewer come again. */
function buildAds(spec: AdProgramSpec, fieldsMapped: string[], _warnings: SpecIssue[], _errors: SpecIssue[]): MetaAd[] {
  const { brand, creative } = spec
  const messages = textsFor(creative.primaryTextLibrary, 'meta')
  const names = textsFor(creative.headlineLibrary, 'meta')
  const descriptions = textsFor(creative.descriptionLibrary, 'meta')
  const media = mediaFor(spec, 'meta')
  fieldsMapped.push('creative.primaryTextLibrary', 'creative.headlineLibrary', 'creative.descriptionLibrary')
  const [page] = creative.landingPages
  const link = page ? buildUtmUrl(page.url, page.utmParams) : brand.websiteUrl
  const call_to_action = { type: (creative.ctaOptions?.[0] ?? 'Learn More').toUpperCase().replaceAll(' ', '_') }
  const count = Math.min(Math.max(messages.length, media.length, 1), mostAds)
  return Array.from({ length: count }, (_, at): MetaAd => {
    const of = (texts: string[]) => texts[at % Math.max(texts.length, 1)]
    const [message, name, description] = [of(messages), of(names), of(descriptions)]
    const isFilm = media[at % Math.max(media.length, 1)]?.kind === 'video'
    return {
      name: name ?? `${brand.productName ?? ''} Ad ${at + 1}`,
      creative: {
        object_story_spec: isFilm
          ? {
              video_data: {
                message,
                title: name,
                link_description: description,
                call_to_action: { ...call_to_action, value: { link } },
              },
            }
          : { link_data: { message, name, description, link, call_to_action } },
      },
    }
  })
}

/** What Meta would refuse, before it is asked. */
function validate({ campaign, adSets, ads }: MetaPayload): SpecValidationResult {
  const errors: SpecIssue[] = []
  const warnings: SpecIssue[] = []
  if (!campaign.name || campaign.name.length > 400) errors.push(issue('INVALID_CAMPAIGN_NAME'))
  if (!(campaign.daily_budget >= 1)) errors.push(issue('MISSING_BUDGET'))
  for (const { targeting } of adSets) {
    const { countries, regions } = targeting.geo_locations
    if (countries.length === 0 && regions.length === 0) errors.push(issue('MISSING_GEO'))
  }
  for (const { creative } of ads) {
    const { link_data, video_data } = creative.object_story_spec
    if (!link_data?.message && !video_data?.message) errors.push(issue('MISSING_PRIMARY_TEXT'))
    if (link_data && !link_data.image_hash) warnings.push(issue('MISSING_IMAGE_HASH'))
  }
  return resultOf(errors, warnings)
}

export const MetaAdsCompiler = {
  compile(spec: AdProgramSpec) {
    const { brand, objective, targeting, platformOverrides } = spec
    const found = noFindings()
    const campaign: MetaPayload['campaign'] = {
      name: `${brand.productName ?? ''} - ${objective.primary}`,
      objective: mapObjective(objective.primary),
      status: 'PAUSED',
      special_ad_categories: platformOverrides?.meta?.specialAdCategories ?? [],
      buying_type: 'AUCTION',
      daily_budget: getDailyBudget(spec),
      bid_strategy: mapBidStrategy(spec),
    }
    found.fieldsMapped.push('brand.productName', 'objective.primary', 'budget.totalBudget')
    const adSets = buildAdSets(spec, found.fieldsMapped, found.warnings)
    const ads = buildAds(spec, found.fieldsMapped, found.warnings, found.errors)
    if (targeting.keywordGroups?.length) found.fieldsDropped.push('targeting.keywordGroups (not supported on Meta)')
    dropOtherMedia(spec, 'meta', 'Meta', found.fieldsDropped)
    return compiled<MetaPayload>({ campaign, adSets, ads }, found)
  },
  getFieldMappings: () => mappings,
  validate,
  buildAdSets,
  buildTargeting,
  buildAds,
} satisfies PlatformCompiler<MetaPayload> & Record<string, unknown>
