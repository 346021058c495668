import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { emptyProgramSpec, type AdProgramSpec, type Persona } from './adProgramSpec'
import { buildAdProgram, compileForNetworks, dailyCostOf, payloadsOf, validatePayloads } from './buildAdProgram'
import { GoogleAdsCompiler } from './googleAdsCompiler'
import { MetaAdsCompiler } from './metaAdsCompiler'
import { rollupProgramStatus } from './programStatus'
import { moveShare, reshare, sharesOf } from './programShares'
import { findMissing } from './programReadiness'
import { splitProgramBudget } from './splitProgramBudget'
import { TikTokAdsCompiler } from './tikTokAdsCompiler'
import { validateProgramSpec } from './validateProgramSpec'

beforeEach(() => void vi.useFakeTimers({ now: new Date('2027-06-01T08:00:00Z') }))
afterEach(() => void vi.useRealTimers())

const everywhere = ['google', 'meta', 'linkedin', 'tiktok']
const said = (text: string, platforms = everywhere) => ({ text, platforms })
const persona = (name: string, ageMin: number, ageMax: number, ...genders: string[]): Persona => ({
  name,
  demographics: { ageMin, ageMax, genders },
  interests: ['Pottery'],
})

/** €3,000 for June, 60 % of it at Google. */
function summer(change: (spec: AdProgramSpec) => void = () => undefined): AdProgramSpec {
  const spec = emptyProgramSpec('EUR', ['NO'])
  spec.brand = {
    websiteUrl: 'https://halden.example',
    productName: 'Halden Ceramics',
    valueProposition: 'Tableware thrown and glazed by hand',
    targetCountries: ['NO'],
  }
  spec.budget = {
    totalBudget: 3000,
    type: 'lifetime',
    currency: 'EUR',
    startDate: '2027-06-01',
    endDate: '2027-06-30',
    allocationRule: 'manual',
    platformAllocation: { google: { percentage: 60 }, meta: { percentage: 40 } },
  }
  spec.guardrails = { maxDailySpend: 120, maxChangePerDay: { budget: 50 }, cooldownMinutes: 30 }
  spec.targeting.personas = [persona('Hosts', 25, 54, 'female'), persona('Everybody', 18, 999, 'all')]
  spec.targeting.keywordGroups = [{ name: 'Bowls', keywords: ['stoneware bowls'] }]
  spec.creative = {
    headlineLibrary: ['Set the summer table', 'Bowls for long evenings', 'A glaze that no other bowl in town has'].map(
      (one) => said(one),
    ),
    descriptionLibrary: [said('Thrown and glazed in Oslo.'), said('Sent within two days.')],
    primaryTextLibrary: [said('Bowls and bottles for long tables.')],
    landingPages: [{ url: 'https://halden.example/summer', utmParams: { utm_source: 'mine', utm_campaign: 'summer' } }],
    ctaOptions: ['Shop Now'],
    mediaAssets: [{ asset_id: 'a', kind: 'image', platforms: everywhere }],
  }
  change(spec)
  return spec
}

const codes = (issues: { code: string }[]) => issues.map(({ code }) => code)

it.each<[string, (spec: AdProgramSpec) => void, string[], string[]]>([
  ['nothing', () => undefined, [], []],
  ['no places', (one) => (one.targeting.geo.included = []), ['MISSING_GEO_TARGETING'], []],
  [
    'no places and nobody',
    ({ targeting }) => {
      targeting.geo.included = []
      targeting.personas = []
    },
    ['MISSING_GEO_TARGETING'],
    ['MISSING_PERSONAS', 'BROAD_TARGETING'],
  ],
  ['a budget of 0', ({ budget }) => (budget.totalBudget = 0), ['INVALID_BUDGET'], ['LOW_BUDGET']],
  ['a missing budget', ({ budget }) => (budget.totalBudget = null), ['INVALID_BUDGET'], []],
  ['a budget of 10', ({ budget }) => (budget.totalBudget = 10), [], []],
  ['no limit for a day', ({ guardrails }) => (guardrails.maxDailySpend = Number.NaN), ['INVALID_MAX_SPEND'], []],
  [
    'a day that is past everywhere',
    ({ budget }) => (budget.startDate = '2027-05-30T23:59:00Z'),
    ['PAST_START_DATE'],
    [],
  ],
  ['the same day twice', ({ budget }) => (budget.endDate = budget.startDate), ['INVALID_DATE_RANGE'], []],
  [
    'shares that are nearly whole',
    ({ budget }) => (budget.platformAllocation = { google: { percentage: 50 }, meta: { percentage: 49.95 } }),
    [],
    [],
  ],
  ['no address', ({ brand }) => (brand.websiteUrl = ''), [], ['MISSING_WEBSITE_URL']],
  ['half an address', ({ brand }) => (brand.websiteUrl = 'halden'), ['INVALID_WEBSITE_URL'], []],
  [
    'hasty rules',
    (one) => (one.guardrails = { maxDailySpend: 1, maxChangePerDay: { budget: 51 }, cooldownMinutes: 29 }),
    [],
    ['HIGH_BUDGET_CHANGE', 'SHORT_COOLDOWN'],
  ],
])('says of a program with %s what is wrong', (_, change, errors, warnings) => {
  const result = validateProgramSpec(summer(change), ['google', 'meta'])
  expect([codes(result.errors), codes(result.warnings)]).toEqual([errors, warnings])
})

it('refuses shares that make less than the whole, with their sum', () => {
  const spec = summer(({ budget }) => (budget.platformAllocation!.meta = { percentage: 30 }))
  expect(validateProgramSpec(spec, ['google']).errors[0]?.message).toBe(
    'Platform allocation must total 100% (currently 90.0%)',
  )
})

it.each<[string, (spec: AdProgramSpec) => void, string[], number, number[], (number | undefined)[]]>([
  ['by hand', () => undefined, ['google', 'meta'], 100, [60, 40], [1800, 1200]],
  [
    'in thirds that no coin has',
    ({ budget }) => Object.assign(budget, { totalBudget: 1000, allocationRule: 'equal' }),
    ['google', 'meta', 'tiktok'],
    33.33,
    [11.11, 11.11, 11.11],
    [333.34, 333.33, 333.33],
  ],
  [
    'of a day without an end',
    ({ budget }) => Object.assign(budget, { totalBudget: 50, type: 'daily', endDate: null }),
    ['google', 'meta'],
    50,
    [30, 20],
    [undefined, undefined],
  ],
  [
    'in a currency without small coins',
    ({ budget }) =>
      Object.assign(budget, { totalBudget: 1001, type: 'daily', currency: 'JPY', allocationRule: 'equal' }),
    ['google', 'meta'],
    1001,
    [501, 500],
    [15015, 15015],
  ],
])('splits the money %s', (_, change, networks, daily, parts, totals) => {
  const split = splitProgramBudget(summer(change), networks)
  expect(split.daily).toBe(daily)
  expect(split.networks.map((one) => one.daily)).toEqual(parts)
  expect(split.networks.map((one) => one.total)).toEqual(totals)
})

it('gives each network what its field means, and never more than the program has', () => {
  const spec = summer(({ budget, platformOverrides }) => {
    budget.allocationRule = 'equal'
    platformOverrides!.google = { campaignTypes: ['search', 'performance_max', 'display'] }
  })
  const payloads = payloadsOf(buildAdProgram(spec, everywhere))
  expect(payloads.google?.map((one) => one.campaign.campaignBudget.amountMicros)).toEqual([
    8_340_000, 8_330_000, 8_330_000,
  ])
  expect(payloads.meta?.campaign.daily_budget).toBe(25)
  expect(payloads.linkedin?.campaign.dailyBudget).toEqual({ amount: 25, currencyCode: 'EUR' })
  expect(payloads.tiktok?.campaign).toMatchObject({ budget: 750, budget_mode: 'BUDGET_MODE_TOTAL' })
  expect(dailyCostOf(payloads, 30)).toBeCloseTo(100)
  payloads.meta!.campaign.daily_budget = 60
  expect(codes(validatePayloads(payloads, spec).results.program!.errors)).toEqual(['OVER_BUDGET', 'OVER_MAX_SPEND'])
})

it('compiles for each network, and names what it cannot take', () => {
  const { results } = compileForNetworks(summer(), everywhere)
  expect(results.meta).toMatchObject({
    success: true,
    fieldsDropped: ['targeting.keywordGroups (not supported on Meta)'],
    payload: {
      campaign: { name: 'Halden Ceramics - traffic', status: 'PAUSED' },
      adSets: [
        { name: 'Hosts', targeting: { genders: [2], age_min: 25, geo_locations: { countries: ['NO'] } } },
        { name: 'Everybody', targeting: { interests: [{ id: '', name: 'Pottery' }] } },
      ],
    },
  })
  const [campaign] = payloadsOf(buildAdProgram(summer(), ['google'])).google!
  expect(campaign).toMatchObject({
    adGroups: [{ name: 'Bowls', status: 'ENABLED' }],
    keywords: [{ group: 0, text: 'stoneware bowls' }],
  })
  expect(campaign?.ads[0]?.headlines[2]?.text).toBe('A glaze that no other bowl in')
  expect(campaign?.ads[0]?.finalUrls).toEqual([
    'https://halden.example/summer?utm_source=google&utm_campaign=summer&utm_medium=cpc',
  ])
})

it('stops before a compiler sees a program with errors, and goes on where one network refuses', () => {
  const broken = buildAdProgram(
    summer(({ budget }) => (budget.totalBudget = -1)),
    ['google', 'meta'],
  )
  expect(broken).not.toHaveProperty('compilation')
  expect(broken.summary).toMatchObject({ totalErrors: 1, compileErrors: 0, platformsFailed: ['google', 'meta'] })
  // No range of Google's lies within these ages: the ads would reach everybody.
  const narrow = summer(({ targeting, platformOverrides }) => {
    targeting.personas = [persona('Students', 20, 30, 'all')]
    platformOverrides!.google = { campaignTypes: ['display'] }
  })
  const report = buildAdProgram(narrow, ['google', 'meta'])
  expect(codes(report.compilation!.results.google!.errors)).toEqual(['NO_AGE_RANGE'])
  expect(report).toMatchObject({
    success: false,
    summary: { platformsSucceeded: ['meta'], platformsFailed: ['google'] },
  })
})

it.each([
  [25, 54, ['AGE_RANGE_25_34', 'AGE_RANGE_35_44', 'AGE_RANGE_45_54']],
  [20, 30, []],
  [55, 65, ['AGE_RANGE_55_64']],
  [55, 999, ['AGE_RANGE_55_64', 'AGE_RANGE_65_UP']],
])('knows which of the ages %i to %i Google has ranges for', (from, to, ranges) => {
  expect(GoogleAdsCompiler.mapAgeRanges(from, to)).toEqual(ranges)
})

it.each([
  [['male', 'female'], 'GENDER_UNLIMITED'],
  [[], 'GENDER_UNLIMITED'],
  [['all'], 'GENDER_UNLIMITED'],
  [['male'], 'GENDER_MALE'],
  [['female'], 'GENDER_FEMALE'],
])('shows ads for %j at TikTok to %s', (genders, gender) => {
  const spec = summer(({ targeting }) => (targeting.personas = [persona('Some', 18, 999, ...genders)]))
  expect(TikTokAdsCompiler.buildTargeting(spec, [], []).gender).toBe(gender)
})

it('refuses at Meta what has cities alone, no text or too long a name', () => {
  const { payload } = MetaAdsCompiler.compile(
    summer(({ brand, creative, targeting }) => {
      brand.productName = 'H'.repeat(400)
      creative.primaryTextLibrary = [said('Only there', ['tiktok'])]
      targeting.geo.included = [{ type: 'city', value: 'Oslo' }]
    }),
  )
  expect(codes(MetaAdsCompiler.validate(payload!).errors)).toEqual([
    'INVALID_CAMPAIGN_NAME',
    'MISSING_GEO',
    'MISSING_GEO',
    'MISSING_PRIMARY_TEXT',
  ])
})

it('says once what is missing before a publication', () => {
  const networks = ['google', 'meta'] as const
  const spec = summer(({ creative }) => (creative.mediaAssets = []))
  const accounts = [
    { platform: 'google', isSignedIn: true, currency: 'EUR' },
    { platform: 'meta', isSignedIn: false, currency: 'EUR' },
  ]
  const report = buildAdProgram(spec, [...networks])
  expect(findMissing(spec, [...networks], report, accounts).filter(({ level }) => level === 'error')).toMatchObject([
    { field: 'creative.mediaAssets', platform: 'meta' },
    { key: 'connection_meta' },
  ])
})

it('keeps shares at 100 per cent, whoever comes, goes or moves their border', () => {
  const two = sharesOf(summer(), ['google', 'meta'])
  expect(two).toEqual({ google: 60, meta: 40 })
  expect(reshare(two, ['google', 'meta', 'tiktok'])).toEqual({ google: 40, meta: 27, tiktok: 33 })
  expect(reshare({ google: 50, meta: 30, tiktok: 20 }, ['google', 'meta'])).toEqual({ google: 63, meta: 37 })
  expect(moveShare(two, 'google', 'meta', 55)).toEqual({ google: 100, meta: 0 })
})

const ago = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString()
it.each<[string, [status: string, minutes?: number, approval?: string][]]>([
  ['draft', []],
  ['live', [['live'], ['skipped']]],
  ['draft', [['live'], ['paused']]],
  ['needs_attention', [['compiling'], ['failed']]],
  ['needs_attention', [['live'], ['live', 0, 'partially_disapproved']]],
  [
    'publishing',
    [
      ['publishing', 11],
      ['publishing', 2],
    ],
  ],
  [
    'needs_attention',
    [
      ['publishing', 11],
      ['publishing', 12],
    ],
  ],
])('sums a program up as %s', (status, platforms) => {
  vi.setSystemTime(new Date('2027-06-01T08:00:00Z'))
  const rows = platforms.map(([one, minutes = 0, approval_status]) => ({
    status: one,
    updated_at: ago(minutes),
    ad_health: approval_status ? { approval_status } : null,
  }))
  expect(rollupProgramStatus(rows)).toBe(status)
})
