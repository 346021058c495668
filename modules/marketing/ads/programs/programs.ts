import { CircleAlert, CircleCheck, CircleHelp, CirclePause, CircleSlash, FilePen, LoaderCircle } from 'lucide-react'
import { adPlatforms, type AdPlatform } from '~/packages/core/marketing/adPlatforms'
import type { AdProgramSpec, ProgramObjective } from '~/packages/core/marketing/programs/adProgramSpec'
import type { ProgramPlatformStatus, ProgramStatus } from '~/packages/core/marketing/programs/programStatus'
import { text, type Text } from '~/packages/core/text'
import type { States } from '~/shared/records/states'

export const programsAddress = '/marketing/ads/programs'

export const programSteps = ['brand', 'budget', 'audience', 'texts', 'review'] as const
export type ProgramStep = (typeof programSteps)[number]

/** The page of a program, or one step of its builder. */
export const programAddress = (id: string, step?: ProgramStep): string =>
  `${programsAddress}/${id}${step ? `?step=${step}` : ''}`

export const stepNames: Record<ProgramStep, Text> = {
  brand: text('adPrograms:steps.brand', 'Brand'),
  budget: text('adPrograms:steps.budget', 'Goal and budget'),
  audience: text('adPrograms:steps.audience', 'Audience'),
  texts: text('adPrograms:steps.texts', 'Texts'),
  review: text('adPrograms:steps.review', 'Review'),
}

/** What a payload calls otherwise than the program. */
const canonical: Record<string, string> = {
  'campaign.name': 'brand.productName',
  'campaign.daily_budget': 'budget.totalBudget',
  'adSets.targeting.geo_locations': 'targeting.geo.included',
  'ads.creative': 'creative.primaryTextLibrary',
  'brand.targetCountries': 'targeting.geo.included',
  targeting: 'targeting.personas',
}

/** Networks always stand in the same order. */
export const inOrder = <Row extends { platform: string }>(rows: Row[]): Row[] =>
  adPlatforms.flatMap((platform) => rows.filter((row) => row.platform === platform))

/** In which step a field is changed, and by which name it is found there. */
export function placeOfField(field: string): { step: ProgramStep; anchor: string } {
  const anchor = canonical[field] ?? field
  const section = anchor.split('.')[0] ?? ''
  const steps: Record<string, ProgramStep> = { brand: 'brand', targeting: 'audience', creative: 'texts' }
  return { step: steps[section] ?? 'budget', anchor }
}

/** The ads lead to the website until somebody names another page. */
export function withWebsite({ brand, creative }: AdProgramSpec, websiteUrl: string) {
  const [page, ...others] = creative.landingPages
  const follows = !page || page.url === brand.websiteUrl
  const landingPages = websiteUrl ? [{ utmParams: {}, ...page, url: websiteUrl }, ...others] : others
  return { brand: { ...brand, websiteUrl }, creative: follows ? { ...creative, landingPages } : creative }
}

/** Whether somebody has said anything in a step. */
export function isBegun(step: ProgramStep, { brand, targeting, creative }: AdProgramSpec, networks: string[]): boolean {
  const { headlineLibrary, descriptionLibrary, primaryTextLibrary, landingPages, mediaAssets } = creative
  const texts = [...headlineLibrary, ...descriptionLibrary, ...primaryTextLibrary]
  const isPageChosen = landingPages.some(({ url }) => url !== brand.websiteUrl)
  const said: Partial<Record<ProgramStep, boolean>> = {
    brand: [brand.websiteUrl, brand.productName, brand.valueProposition].some((words) => words?.trim()),
    budget: networks.length > 0,
    audience: targeting.geo.included.length > 0 || targeting.personas.length > 0,
    texts: texts.some(({ text }) => text.trim() !== '') || isPageChosen || (mediaAssets ?? []).length > 0,
  }
  return said[step] ?? true
}

export const objectiveNames: Record<ProgramObjective, Text> = {
  awareness: text('adPrograms:goals.awareness', 'Visibility'),
  traffic: text('adPrograms:goals.traffic', 'Visits to a page'),
  conversions: text('adPrograms:goals.conversions', 'Requests and sign-ups'),
  purchases: text('adPrograms:goals.purchases', 'Purchases'),
}

export const googleTypeNames: Record<string, Text> = {
  search: text('adPrograms:google.search', 'Search'),
  performance_max: text('adPrograms:google.performanceMax', 'Performance Max'),
  display: text('adPrograms:google.display', 'Display'),
  youtube: text('adPrograms:google.video', 'Video'),
}

/** What Meta wants to know before it shows ads about these. */
export const specialCategories: Record<string, Text> = {
  HOUSING: text('adPrograms:special.housing', 'Housing'),
  EMPLOYMENT: text('adPrograms:special.employment', 'Employment'),
  FINANCIAL_PRODUCTS_SERVICES: text('adPrograms:special.finance', 'Financial products'),
  ISSUES_ELECTIONS_POLITICS: text('adPrograms:special.politics', 'Social issues, elections or politics'),
}

export const placementNames: Record<string, Text> = {
  FACEBOOK_FEED: text('adPrograms:placements.facebookFeed', 'Facebook feed'),
  FACEBOOK_STORY: text('adPrograms:placements.facebookStories', 'Facebook stories'),
  FACEBOOK_MARKETPLACE: text('adPrograms:placements.marketplace', 'Facebook Marketplace'),
  INSTAGRAM_STREAM: text('adPrograms:placements.instagramFeed', 'Instagram feed'),
  INSTAGRAM_STORY: text('adPrograms:placements.instagramStories', 'Instagram stories'),
  INSTAGRAM_REELS: text('adPrograms:placements.reels', 'Instagram reels'),
}

export const deviceNames: Record<string, Text> = {
  mobile: text('adPrograms:devices.mobile', 'Phones'),
  tablet: text('adPrograms:devices.tablet', 'Tablets'),
  desktop: text('adPrograms:devices.desktop', 'Computers'),
}

/** The whole program in one word, for lists. */
export const programStates: States<ProgramStatus> = {
  draft: { label: text('adPrograms:status.draft', 'Draft'), icon: FilePen, tone: 'neutral' },
  compiling: { label: text('adPrograms:status.compiling', 'Being checked'), icon: LoaderCircle, tone: 'blue' },
  compiled: { label: text('adPrograms:status.compiled', 'Ready to publish'), icon: CircleCheck, tone: 'teal' },
  publishing: { label: text('adPrograms:status.publishing', 'Publishing'), icon: LoaderCircle, tone: 'blue' },
  live: { label: text('adPrograms:status.live', 'Live'), icon: CircleCheck, tone: 'green' },
  paused: { label: text('adPrograms:status.paused', 'Paused'), icon: CirclePause, tone: 'amber' },
  failed: { label: text('adPrograms:status.failed', 'Failed'), icon: CircleAlert, tone: 'red' },
  needs_attention: { label: text('adPrograms:status.attention', 'Needs attention'), icon: CircleAlert, tone: 'orange' },
}

/** Whether nothing of it was built yet at a network. */
export const isPlanned = ({ status }: { status: string }): boolean => status === 'draft' || status === 'compiled'

/** One network of a program. */
export const platformStates: States<ProgramPlatformStatus> = {
  draft: { label: text('adPrograms:status.notBuilt', 'Not built yet'), icon: FilePen, tone: 'neutral' },
  skipped: { label: text('adPrograms:status.skipped', 'Left out'), icon: CircleSlash, tone: 'neutral' },
  compiling: programStates.compiling,
  compiled: programStates.compiled,
  publishing: programStates.publishing,
  live: programStates.live,
  paused: programStates.paused,
  not_eligible: { label: text('adPrograms:status.notEligible', 'Not shown'), icon: CircleHelp, tone: 'orange' },
  failed: programStates.failed,
  error: { label: text('adPrograms:status.error', 'Missing at the network'), icon: CircleAlert, tone: 'red' },
}

/** Where each network keeps its own console. */
const consoles: Record<AdPlatform, string> = {
  google: 'https://ads.google.com',
  meta: 'https://adsmanager.facebook.com',
  linkedin: 'https://www.linkedin.com',
  tiktok: 'https://ads.tiktok.com',
}

/** A campaign of a program in its network's own console. */
export function getPlatformConsoleUrl(
  platform: string,
  campaign: string | null | undefined,
  account: string | null | undefined,
): string | undefined {
  if (!campaign) return undefined
  if (platform === 'google') {
    const asked = new URLSearchParams({ ocid: (account ?? '').replaceAll('-', ''), campaignId: campaign })
    return `${consoles.google}/aw/campaigns?${asked}`
  }
  if (platform === 'meta') {
    const asked = new URLSearchParams({ act: account ?? '', campaign_ids: `[${campaign}]` })
    return `${consoles.meta}/adsmanager/manage/campaigns?${asked}`
  }
  if (platform === 'linkedin') {
    const accounts = `${consoles.linkedin}/campaignmanager/accounts`
    return account ? `${accounts}/${account}/campaigns/${campaign}` : accounts
  }
  if (platform === 'tiktok') {
    const asked = account ? `?${new URLSearchParams({ aadvid: account, campaign_id: campaign })}` : ''
    return `${consoles.tiktok}/i18n/perf/campaign${asked}`
  }
  return undefined
}

export type ProgramFixAction = { label: string; labelKey?: string; route: string; useBuilder?: boolean }

const tabOf = (name: string) => `/marketing?tab=advertise&adtab=${name}`

type Fix = { words: Text; tab: string; useBuilder?: boolean }

const fixes: Record<string, Fix> = {
  emergency_pause: { words: text('adPrograms:fixes.safety', 'Go to Safety Settings'), tab: 'settings' },
  spend_cap: { words: text('adPrograms:fixes.cap', 'Configure Spend Cap'), tab: 'settings' },
  conversion_events: { words: text('adPrograms:fixes.conversions', 'Set Up Conversions'), tab: 'settings' },
  platform_allocation: {
    words: text('adPrograms:marketingAds.setBudgetAllocation', 'Set Budget Allocation'),
    tab: 'programs',
    useBuilder: true,
  },
  compilation: { words: text('adPrograms:fixes.builder', 'Review in Builder'), tab: 'programs', useBuilder: true },
}

/** Where a problem is put right that stands between a program and its ads. */
export function getProgramFixAction(key: string): ProgramFixAction | undefined {
  const [, network] = /^connection_(.+)$/.exec(key) ?? []
  if (network) {
    return { label: `Reconnect ${network[0]?.toUpperCase()}${network.slice(1)}`, route: tabOf('platforms') }
  }
  const fix = key.startsWith('compilation_') ? fixes.compilation : key === 'compilation' ? undefined : fixes[key]
  if (!fix) return undefined
  const { words, tab, ...more } = fix
  return { label: words.english, labelKey: words.key.split(':')[1], route: tabOf(tab), ...more }
}
