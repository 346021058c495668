import type { AdProgramSpec } from './adProgramSpec'
import { googleCampaignTypes } from './googleCampaignTypes'
import {
  buildUtmUrl,
  compiled,
  dropOtherMedia,
  listsFor,
  noFindings,
  textsFor,
  truncateText,
  type FieldMapping,
  type PlatformCompiler,
} from './platformCompiler'
import { addOnce, type SpecIssue } from './specIssues'
import { budgetAt } from './splitProgramBudget'

export type GoogleAdGroup = {
  name: string
  status: 'ENABLED'
  targeting?: { ageRanges: string[]; genders?: string[]; userInterests: string[] }
}
export type GoogleAd = {
  adType: 'RESPONSIVE_SEARCH_AD' | 'RESPONSIVE_DISPLAY_AD' | 'VIDEO_RESPONSIVE_AD'
  headlines: { text: string }[]
  descriptions: { text: string }[]
  finalUrls: string[]
}
export type GoogleAssetGroup = {
  name: string
  headlines: string[]
  longHeadlines: string[]
  descriptions: string[]
  businessName: string
  finalUrl: string
}
export type GoogleCampaign = {
  campaignType: string
  campaign: {
    name: string
    status: 'PAUSED'
    campaignBudget: { amountMicros: number; deliveryMethod: 'STANDARD' | 'ACCELERATED' }
    startDate?: string
    endDate?: string
    locations: AdProgramSpec['targeting']['geo']['included']
    languages: string[]
    audiences: string[]
    /** The film of a video campaign. */
    youtubeUrl?: string
  }
  /** With the place of the ad group to which each belongs. */
  keywords: { group: number; text: string }[]
  adGroups: GoogleAdGroup[]
  ads: GoogleAd[]
  assetGroups: GoogleAssetGroup[]
}

const ageRanges = [
  ['AGE_RANGE_18_24', 18, 24],
  ['AGE_RANGE_25_34', 25, 34],
  ['AGE_RANGE_35_44', 35, 44],
  ['AGE_RANGE_45_54', 45, 54],
  ['AGE_RANGE_55_64', 55, 64],
  ['AGE_RANGE_65_UP', 65, 999],
] as const

/** So many groups of a program are built. */
export const mostGroups = 5

const typeNames: Record<string, string> = {
  search: 'Search',
  display: 'Display',
  youtube: 'Video',
  performance_max: 'Performance Max',
}
const adTypes: Record<string, GoogleAd['adType']> = {
  display: 'RESPONSIVE_DISPLAY_AD',
  youtube: 'VIDEO_RESPONSIVE_AD',
}

export const budgetToMicros = (amount: number): number => Math.round(amount * 1_000_000)
export const formatDate = (day: string): string => day.split('T')[0] ?? day

const mappings: FieldMapping[] = [
  { canonicalField: 'brand.productName', platformField: 'campaign.name', required: true },
  {
    canonicalField: 'budget.totalBudget',
    platformField: 'campaign.campaignBudget.amountMicros',
    transform: budgetToMicros,
  },
  { canonicalField: 'budget.pacing', platformField: 'campaign.campaignBudget.deliveryMethod' },
  { canonicalField: 'budget.startDate', platformField: 'campaign.startDate', transform: formatDate },
  { canonicalField: 'budget.endDate', platformField: 'campaign.endDate', transform: formatDate },
  { canonicalField: 'creative.headlineLibrary', platformField: 'ads.headlines' },
  { canonicalField: 'creative.descriptionLibrary', platformField: 'ads.descriptions' },
  { canonicalField: 'creative.landingPages', platformField: 'ads.finalUrls' },
  { canonicalField: 'targeting.keywordGroups', platformField: 'keywords' },
]

function compileSingleCampaignType(
  spec: AdProgramSpec,
  campaignType: string,
  fieldsMapped: string[],
  warnings: SpecIssue[],
  errors: SpecIssue[],
): GoogleCampaign {
  const { brand, budget, targeting } = spec
  const daily = budgetAt(spec, 'google').campaigns.find(({ type }) => type === campaignType)?.daily ?? 0
  fieldsMapped.push('brand.productName', 'budget.totalBudget', 'targeting.geo')
  if (budget.startDate) fieldsMapped.push('budget.startDate')
  if (budget.endDate) fieldsMapped.push('budget.endDate')
  if (targeting.languages?.length) fieldsMapped.push('targeting.languages')
  const campaign: GoogleCampaign['campaign'] = {
    name: `${brand.productName ?? ''} - ${typeNames[campaignType] ?? campaignType}`,
    status: 'PAUSED',
    campaignBudget: {
      amountMicros: budgetToMicros(daily),
      deliveryMethod: budget.pacing === 'accelerated' ? 'ACCELERATED' : 'STANDARD',
    },
    ...(budget.startDate && { startDate: formatDate(budget.startDate) }),
    ...(budget.endDate && { endDate: formatDate(budget.endDate) }),
    locations: targeting.geo.included,
    languages: targeting.languages ?? [],
    audiences: listsFor(spec, 'google'),
    ...(campaignType === 'youtube' && { youtubeUrl: spec.platformOverrides?.google?.youtubeUrl }),
  }
  if (campaignType === 'performance_max') {
    const assetGroups = GoogleAdsCompiler.buildAssetGroups(spec, fieldsMapped, warnings)
    return { campaignType, campaign, keywords: [], adGroups: [], ads: [], assetGroups }
  }
  const adGroups = GoogleAdsCompiler.buildAdGroups(spec, fieldsMapped, warnings)
  // Without an age group the ads would reach everybody.
  if (adGroups.some((group) => group.targeting?.ageRanges.length === 0)) addOnce(errors, 'NO_AGE_RANGE')
  const hasKeywords = googleCampaignTypes(spec).includes('search') && campaignType !== 'youtube'
  const groups = hasKeywords ? (targeting.keywordGroups ?? []).slice(0, mostGroups) : []
  return {
    campaignType,
    campaign,
    keywords: groups.flatMap(({ keywords }, group) => keywords.map((text) => ({ group, text }))),
    adGroups,
    ads: GoogleAdsCompiler.buildAds(spec, campaignType, fieldsMapped, warnings, errors),
    assetGroups: [],
  }
}

function buildAdGroups(spec: AdProgramSpec, fieldsMapped: string[], _warnings: SpecIssue[]): GoogleAdGroup[] {
  const { keywordGroups = [], personas } = spec.targeting
  const answersSearches = googleCampaignTypes(spec).includes('search')
  if (answersSearches && keywordGroups.length > 0) {
    fieldsMapped.push('targeting.keywordGroups')
    return keywordGroups
      .slice(0, mostGroups)
      .map(({ name, keywords }) => ({ name: name || keywords[0] || 'Ad Group', status: 'ENABLED' }))
  }
  if (!answersSearches && personas.length > 0) {
    fieldsMapped.push('targeting.personas')
    return personas.slice(0, mostGroups).map(({ name, demographics: { ageMin, ageMax, genders }, interests }) => ({
      name,
      status: 'ENABLED',
      targeting: {
        ageRanges: GoogleAdsCompiler.mapAgeRanges(ageMin, ageMax),
        ...(!genders.includes('all') && { genders: genders.map((one) => one.toUpperCase()) }),
        userInterests: interests,
      },
    }))
  }
  return [{ name: 'Default Ad Group', status: 'ENABLED' }]
}

function buildAds(
  { creative }: AdProgramSpec,
  campaignType: string,
  fieldsMapped: string[],
  warnings: SpecIssue[],
  _errors: SpecIssue[],
): GoogleAd[] {
  const headlines = textsFor(creative.headlineLibrary, 'google')
  if (creative.headlineLibrary.some(({ platforms }) => !platforms.includes('google'))) {
    addOnce(warnings, 'HEADLINES_FILTERED')
  }
  fieldsMapped.push('creative.headlineLibrary', 'creative.descriptionLibrary', 'creative.landingPages')
  return [
    {
      adType: adTypes[campaignType] ?? 'RESPONSIVE_SEARCH_AD',
      headlines: headlines.map((text) => ({ text: truncateText(text, 30) })),
      descriptions: textsFor(creative.descriptionLibrary, 'google').map((text) => ({ text: truncateText(text, 90) })),
      finalUrls: creative.landingPages.map(({ url, utmParams }) =>
        buildUtmUrl(url, { ...utmParams, utm_source: 'google', utm_medium: 'cpc' }),
      ),
    },
  ]
}

function buildAssetGroups(
  { brand, creative }: AdProgramSpec,
  fieldsMapped: string[],
  warnings: SpecIssue[],
): GoogleAssetGroup[] {
  const headlines = textsFor(creative.headlineLibrary, 'google')
  if (headlines.length < 5) addOnce(warnings, 'FEW_PMAX_HEADLINES')
  fieldsMapped.push('creative.headlineLibrary', 'creative.descriptionLibrary', 'brand.productName')
  const businessName = brand.productName ?? ''
  return [
    {
      name: `${businessName} Asset Group`,
      headlines: headlines.slice(0, 15),
      longHeadlines: headlines.filter((text) => text.length > 30).slice(0, 5),
      descriptions: textsFor(creative.descriptionLibrary, 'google').slice(0, 4),
      businessName,
      finalUrl: creative.landingPages[0]?.url ?? brand.websiteUrl ?? '',
    },
  ]
}

export const GoogleAdsCompiler = {
  compile(spec: AdProgramSpec) {
    const found = noFindings()
    const payload = googleCampaignTypes(spec).map((type) =>
      compileSingleCampaignType(spec, type, found.fieldsMapped, found.warnings, found.errors),
    )
    if (spec.targeting.audienceLists?.some(({ platform }) => platform !== 'google')) {
      found.fieldsDropped.push('targeting.audienceLists (non-Google lists)')
    }
    dropOtherMedia(spec, 'google', 'Google', found.fieldsDropped)
    return compiled(payload, found)
  },
  getFieldMappings: () => mappings,
  compileSingleCampaignType,
  buildAdGroups,
  buildAds,
  buildAssetGroups,
  /** The ranges that lie wholly within a span of ages. */
  mapAgeRanges: (ageMin: number, ageMax: number): string[] =>
    ageRanges.filter(([, from, to]) => from >= ageMin && to <= ageMax).map(([name]) => name),
} satisfies PlatformCompiler<GoogleCampaign[]> & Record<string, unknown>
