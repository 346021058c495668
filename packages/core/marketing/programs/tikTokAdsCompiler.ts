import { adAgesWithin, oldestAdAge } from '~/packages/core/marketing/adAges'
import type { AdProgramSpec } from './adProgramSpec'
import {
  buildUtmUrl,
  compiled,
  dropOtherMedia,
  listsFor,
  narrowedDevices,
  noFindings,
  textsFor,
  truncateText,
  type FieldMapping,
  type PlatformCompiler,
} from './platformCompiler'
import { addOnce, type SpecIssue } from './specIssues'
import { budgetAt } from './splitProgramBudget'

type BudgetMode = 'BUDGET_MODE_TOTAL' | 'BUDGET_MODE_DAY'

export type TikTokTargeting = {
  location_ids?: string[]
  age_groups?: string[]
  gender?: 'GENDER_UNLIMITED' | 'GENDER_MALE' | 'GENDER_FEMALE'
  languages?: string[]
  operating_systems?: string[]
  custom_audience_ids?: string[]
}
export type TikTokAdGroup = {
  adgroup_name: string
  placement_type: 'PLACEMENT_TYPE_AUTOMATIC'
  optimization_goal: string
  bid_type: 'BID_TYPE_NO_BID'
  budget_mode: BudgetMode
  budget: number
  schedule_type: 'SCHEDULE_START_END' | 'SCHEDULE_FROM_NOW'
  schedule_start_time?: string
  schedule_end_time?: string
  pixel_id?: string
  targeting: TikTokTargeting
}
export type TikTokAd = {
  ad_name: string
  ad_format: 'SPARK_ADS' | 'SINGLE_VIDEO'
  ad_text: string
  call_to_action: string
  landing_page_url: string
  display_name: string
  identity_id?: string
  identity_type?: 'AUTH_CODE'
}
export type TikTokPayload = {
  campaign: {
    advertiser_id: string
    campaign_name: string
    objective_type: string
    budget_mode: BudgetMode
    budget: number
    operation_status: 'DISABLE'
  }
  adGroups: TikTokAdGroup[]
  ads: TikTokAd[]
}

const objectives: Record<string, [objective: string, goal: string]> = {
  awareness: ['REACH', 'REACH'],
  traffic: ['TRAFFIC', 'CLICK'],
  conversions: ['WEB_CONVERSIONS', 'CONVERT'],
  purchases: ['WEB_CONVERSIONS', 'CONVERT'],
}
const unknownObjective = ['TRAFFIC', 'CLICK'] as const
const mapObjective = (primary: string) => (objectives[primary] ?? unknownObjective)[0]
const mapOptimizationGoal = (primary: string) => (objectives[primary] ?? unknownObjective)[1]
const mapCTA = (label: string) => label.toUpperCase().replaceAll(' ', '_')
const mapAgeGroups = (age_min: number, age_max: number) =>
  adAgesWithin('tiktok', { age_min, age_max }).map(({ from, to }) => `AGE_${from}_${to === oldestAdAge ? 100 : to}`)

const modeOf = ({ budget }: AdProgramSpec): BudgetMode =>
  budget.type === 'lifetime' ? 'BUDGET_MODE_TOTAL' : 'BUDGET_MODE_DAY'

/** What the mode asks for: the network's part of the whole budget, or of a day. */
function getDailyBudget(spec: AdProgramSpec): number {
  const { daily, total = daily } = budgetAt(spec, 'tiktok')
  return modeOf(spec) === 'BUDGET_MODE_TOTAL' ? total : daily
}

const mappings: FieldMapping[] = [
  { canonicalField: 'brand.productName', platformField: 'campaign.campaign_name', required: true },
  { canonicalField: 'objective.primary', platformField: 'campaign.objective_type' },
  { canonicalField: 'budget.type', platformField: 'campaign.budget_mode' },
  { canonicalField: 'budget.totalBudget', platformField: 'campaign.budget' },
  { canonicalField: 'targeting.geo', platformField: 'adGroups.targeting.location_ids' },
  { canonicalField: 'creative.primaryTextLibrary', platformField: 'ads.ad_text' },
  { canonicalField: 'creative.landingPages', platformField: 'ads.landing_page_url' },
]

/** Both genders are everybody, and so is none. */
function genderOf(genders: string[]): TikTokTargeting['gender'] {
  const [isForMen, isForWomen] = [genders.includes('male'), genders.some((one) => one !== 'male' && one !== 'all')]
  if (genders.includes('all') || isForMen === isForWomen) return 'GENDER_UNLIMITED'
  return isForMen ? 'GENDER_MALE' : 'GENDER_FEMALE'
}

function buildTargeting(spec: AdProgramSpec, fieldsMapped: string[], _warnings: SpecIssue[]): TikTokTargeting {
  const { geo, personas, languages = [] } = spec.targeting
  const countries = geo.included.filter(({ type }) => type === 'country').map(({ value }) => value.toUpperCase())
  const [persona] = personas
  const devices = narrowedDevices(spec)
  const lists = listsFor(spec, 'tiktok')
  if (countries.length > 0) fieldsMapped.push('targeting.geo')
  if (persona) fieldsMapped.push('targeting.personas')
  if (languages.length > 0) fieldsMapped.push('targeting.languages')
  if (devices) fieldsMapped.push('targeting.devices')
  if (lists.length > 0) fieldsMapped.push('targeting.audienceLists')
  return {
    ...(countries.length > 0 && { location_ids: countries }),
    ...(persona && {
      age_groups: mapAgeGroups(persona.demographics.ageMin, persona.demographics.ageMax),
      gender: genderOf(persona.demographics.genders),
    }),
    ...(languages.length > 0 && { languages }),
    ...(devices && { operating_systems: devices.map((one) => (one === 'mobile' ? 'ANDROID' : one.toUpperCase())) }),
    ...(lists.length > 0 && { custom_audience_ids: lists }),
  }
}

const toMoment = (day: string) => new Date(day).toISOString()

function buildAdGroups(spec: AdProgramSpec, fieldsMapped: string[], warnings: SpecIssue[]): TikTokAdGroup[] {
  const { brand, budget, conversion, objective } = spec
  if (budget.startDate) fieldsMapped.push('budget.startDate')
  if (budget.endDate) fieldsMapped.push('budget.endDate')
  const countsConversions = objective.primary === 'conversions' || objective.primary === 'purchases'
  const pixel_id = countsConversions ? conversion?.platformMapping?.tiktok?.pixelId : undefined
  if (pixel_id) fieldsMapped.push('conversion.platformMapping.tiktok.pixelId')
  else if (countsConversions) addOnce(warnings, 'MISSING_PIXEL')
  return [
    {
      adgroup_name: `${brand.productName ?? ''} Ad Group`,
      placement_type: 'PLACEMENT_TYPE_AUTOMATIC',
      optimization_goal: mapOptimizationGoal(objective.primary),
      bid_type: 'BID_TYPE_NO_BID',
      budget_mode: modeOf(spec),
      budget: getDailyBudget(spec),
      schedule_type: budget.endDate ? 'SCHEDULE_START_END' : 'SCHEDULE_FROM_NOW',
      ...(budget.startDate && { schedule_start_time: toMoment(budget.startDate) }),
      ...(budget.endDate && { schedule_end_time: toMoment(budget.endDate) }),
      ...(pixel_id && { pixel_id }),
      targeting: buildTargeting(spec, fieldsMapped, warnings),
    },
  ]
}

function buildAds(
  { brand, creative, platformOverrides }: AdProgramSpec,
  fieldsMapped: string[],
  warnings: SpecIssue[],
  _errors: SpecIssue[],
): TikTokAd[] {
  const [text] = textsFor(creative.primaryTextLibrary, 'tiktok')
  if (text === undefined) addOnce(warnings, 'NO_PRIMARY_TEXT')
  const [page] = creative.landingPages
  const { sparkAdsEnabled: isSpark = false, creatorCode } = platformOverrides?.tiktok ?? {}
  const speaks = isSpark && creatorCode ? creatorCode : undefined
  if (speaks) fieldsMapped.push('platformOverrides.tiktok.creatorCode')
  fieldsMapped.push('creative.primaryTextLibrary', 'creative.landingPages', 'creative.ctaOptions', 'brand.productName')
  const name = brand.productName ?? ''
  return [
    {
      ad_name: `${name} Ad`,
      ad_format: isSpark ? 'SPARK_ADS' : 'SINGLE_VIDEO',
      ad_text: truncateText(text || brand.valueProposition || name, 100),
      call_to_action: mapCTA(creative.ctaOptions?.[0] ?? 'Learn More'),
      landing_page_url: page
        ? buildUtmUrl(page.url, { ...page.utmParams, utm_source: 'tiktok', utm_medium: 'paid' })
        : (brand.websiteUrl ?? ''),
      display_name: name,
      ...(speaks && { identity_id: speaks, identity_type: 'AUTH_CODE' }),
    },
  ]
}

export const TikTokAdsCompiler = {
  compile(spec: AdProgramSpec) {
    const { brand, objective, targeting } = spec
    const found = noFindings()
    const campaign: TikTokPayload['campaign'] = {
      advertiser_id: '',
      campaign_name: `${brand.productName ?? ''} - ${objective.primary}`,
      objective_type: mapObjective(objective.primary),
      budget_mode: modeOf(spec),
      budget: getDailyBudget(spec),
      operation_status: 'DISABLE',
    }
    found.fieldsMapped.push('brand.productName', 'objective.primary', 'budget.type', 'budget.totalBudget')
    const adGroups = buildAdGroups(spec, found.fieldsMapped, found.warnings)
    const ads = buildAds(spec, found.fieldsMapped, found.warnings, found.errors)
    if (targeting.keywordGroups?.length) found.fieldsDropped.push('targeting.keywordGroups (not supported on TikTok)')
    dropOtherMedia(spec, 'tiktok', 'TikTok', found.fieldsDropped)
    return compiled<TikTokPayload>({ campaign, adGroups, ads }, found)
  },
  getFieldMappings: () => mappings,
  buildAdGroups,
  buildTargeting,
  buildAds,
} satisfies PlatformCompiler<TikTokPayload> & Record<string, unknown>
