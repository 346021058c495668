import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import type { AdProgramSpec } from './adProgramSpec'
import { GoogleAdsCompiler, type GoogleCampaign } from './googleAdsCompiler'
import { LinkedInAdsCompiler, type LinkedInPayload } from './linkedInAdsCompiler'
import { MetaAdsCompiler, type MetaPayload } from './metaAdsCompiler'
import type { PlatformCompiler, PlatformCompileResult } from './platformCompiler'
import { addOnce, issue, resultOf, type SpecIssue, type SpecValidationResult } from './specIssues'
import { daysOfProgram, splitProgramBudget } from './splitProgramBudget'
import { TikTokAdsCompiler, type TikTokPayload } from './tikTokAdsCompiler'
import { validateProgramSpec } from './validateProgramSpec'

/** What each network is sent. */
export type ProgramPayloads = {
  google?: GoogleCampaign[]
  meta?: MetaPayload
  linkedin?: LinkedInPayload
  tiktok?: TikTokPayload
}

export const programCompilers = {
  google: GoogleAdsCompiler,
  meta: MetaAdsCompiler,
  linkedin: LinkedInAdsCompiler,
  tiktok: TikTokAdsCompiler,
} satisfies Record<AdPlatform, unknown>

/** Whether a network has a place for a part of the program, such as "creative.headlineLibrary". */
export const takesField = (network: AdPlatform, field: string): boolean =>
  programCompilers[network].getFieldMappings().some(({ canonicalField }) => canonicalField === field)

type Counted = { totalErrors: number; totalWarnings: number }
export type ProgramCompilation = Counted & { results: Record<string, PlatformCompileResult> }
export type PayloadValidation = Counted & { results: Record<string, SpecValidationResult> }

export type ProgramBuildReport = {
  success: boolean
  specValidation: SpecValidationResult
  compilation?: ProgramCompilation
  payloadValidation?: PayloadValidation
  summary: Counted & {
    specErrors: number
    specWarnings: number
    compileErrors: number
    compileWarnings: number
    validationErrors: number
    validationWarnings: number
    platformsSucceeded: string[]
    platformsFailed: string[]
  }
}

const counted = (results: { errors: SpecIssue[]; warnings: SpecIssue[] }[]): Counted => ({
  totalErrors: results.reduce((sum, { errors }) => sum + errors.length, 0),
  totalWarnings: results.reduce((sum, { warnings }) => sum + warnings.length, 0),
})

/** Puts a program into the words of each of these networks, which share its budget. */
export function compileForNetworks(spec: AdProgramSpec, networks: string[]): ProgramCompilation {
  const shared = { ...spec, platforms: networks }
  const compilers: Record<string, Pick<PlatformCompiler, 'compile'>> = programCompilers
  const results: Record<string, PlatformCompileResult> = {}
  for (const network of networks) {
    const compiler = compilers[network]
    if (compiler) results[network] = compiler.compile(shared)
  }
  return { results, ...counted(Object.values(results)) }
}

/** Google counts what is the same once it is cut as one text. */
const distinct = (texts: (string | { text: string })[], longest: number) =>
  new Set(texts.map((one) => (typeof one === 'string' ? one : one.text).slice(0, longest).trim())).size

const isShort = (longest: number) => (text: string) => text.length <= longest

function checkGoogle(campaigns: GoogleCampaign[]): SpecValidationResult {
  const errors: SpecIssue[] = []
  for (const { campaignType, campaign, keywords, ads, assetGroups } of campaigns) {
    if (campaign.campaignBudget.amountMicros <= 0) addOnce(errors, 'MISSING_BUDGET')
    for (const { headlines, descriptions } of [...ads, ...assetGroups]) {
      if (distinct(headlines, 30) < 3 || distinct(descriptions, 90) < 2) addOnce(errors, 'FEW_GOOGLE_TEXTS')
    }
    if (assetGroups.some((one) => !one.headlines.some(isShort(15)) || !one.descriptions.some(isShort(60)))) {
      addOnce(errors, 'NO_SHORT_TEXTS')
    }
    if (campaignType === 'search' && keywords.length === 0) addOnce(errors, 'NO_KEYWORDS')
    if (ads.some(({ finalUrls }) => finalUrls.length === 0) || assetGroups.some(({ finalUrl }) => !finalUrl)) {
      addOnce(errors, 'NO_LANDING_PAGE')
    }
  }
  return resultOf(errors, [])
}

function checkLinkedIn({ campaign, creatives }: LinkedInPayload): SpecValidationResult {
  const errors: SpecIssue[] = []
  if (!(campaign.dailyBudget.amount > 0)) errors.push(issue('MISSING_BUDGET'))
  if (!creatives[0]?.variables.title) errors.push(issue('NO_HEADLINE'))
  if (creatives.some(({ landingPage }) => !landingPage)) errors.push(issue('NO_LANDING_PAGE'))
  return resultOf(errors, [])
}

function checkTikTok({ campaign, adGroups, ads }: TikTokPayload): SpecValidationResult {
  const errors: SpecIssue[] = []
  if (!(campaign.budget > 0)) errors.push(issue('MISSING_BUDGET'))
  if (adGroups.some(({ targeting }) => !targeting.location_ids)) errors.push(issue('MISSING_GEO'))
  if (adGroups.some(({ targeting: { operating_systems: devices } }) => devices && !devices.includes('ANDROID'))) {
    errors.push(issue('NO_PHONES'))
  }
  if (ads.some((ad) => !ad.landing_page_url)) errors.push(issue('NO_LANDING_PAGE'))
  return resultOf(errors, [])
}

/** What all payloads together cost a day, as each says it. */
export function dailyCostOf({ google = [], meta, linkedin, tiktok }: ProgramPayloads, days = 1): number {
  const micros = google.reduce((sum, { campaign }) => sum + campaign.campaignBudget.amountMicros, 0)
  const atTikTok = tiktok
    ? tiktok.campaign.budget / (tiktok.campaign.budget_mode === 'BUDGET_MODE_TOTAL' ? days : 1)
    : 0
  return (
    micros / 1_000_000 + (meta?.campaign.daily_budget ?? 0) + (linkedin?.campaign.dailyBudget.amount ?? 0) + atTikTok
  )
}

/** Less than a coin is what binary numbers make of it. */
const hair = 0.001

/** The last look at the money: what the payloads say, added up again. */
function checkMoney(payloads: ProgramPayloads, { budget, guardrails }: AdProgramSpec, networks: string[]) {
  const errors: SpecIssue[] = []
  const { totalBudget, type } = budget
  const days = daysOfProgram(budget)
  if (type === 'lifetime' && !days) errors.push(issue('MISSING_END_DATE'))
  const cost = dailyCostOf(payloads, days)
  const [whole, most] = [totalBudget ?? 0, guardrails.maxDailySpend ?? 0]
  if (networks.length > 0 && cost * (type === 'lifetime' ? (days ?? 1) : 1) > whole + hair)
    errors.push(issue('OVER_BUDGET'))
  if (cost > most + hair) errors.push(issue('OVER_MAX_SPEND'))
  return resultOf(errors, [])
}

/** What the networks would refuse; with the program, also whether they would cost more than it has. */
export function validatePayloads(payloads: ProgramPayloads, spec?: AdProgramSpec): PayloadValidation {
  const { google, meta, linkedin, tiktok } = payloads
  const results: Record<string, SpecValidationResult> = {
    ...(google && { google: checkGoogle(google) }),
    ...(meta && { meta: MetaAdsCompiler.validate(meta) }),
    ...(linkedin && { linkedin: checkLinkedIn(linkedin) }),
    ...(tiktok && { tiktok: checkTikTok(tiktok) }),
  }
  const networks = Object.keys(results)
  if (spec && networks.length > 0) results.program = checkMoney(payloads, spec, networks)
  return { results, ...counted(Object.values(results)) }
}

/** Checks a program, puts it into the words of its networks and checks those: all problems at once. */
export function buildAdProgram(spec: AdProgramSpec, networks: string[]): ProgramBuildReport {
  const specValidation = validateProgramSpec(spec, networks)
  const own = { specErrors: specValidation.errors.length, specWarnings: specValidation.warnings.length }
  const none = { compileErrors: 0, compileWarnings: 0, validationErrors: 0, validationWarnings: 0 }
  if (!specValidation.valid) {
    const totals = { totalErrors: own.specErrors, totalWarnings: own.specWarnings }
    const summary = { ...own, ...none, ...totals, platformsSucceeded: [], platformsFailed: networks }
    return { success: false, specValidation, summary }
  }
  const compilation = compileForNetworks(spec, networks)
  const isReady = (network: string) => compilation.results[network]?.payload !== undefined
  const ready = networks.filter(isReady)
  const payloads = Object.fromEntries(ready.map((network) => [network, compilation.results[network]?.payload]))
  const payloadValidation = validatePayloads(payloads, spec)
  const totalErrors = own.specErrors + compilation.totalErrors + payloadValidation.totalErrors
  const totalWarnings = own.specWarnings + compilation.totalWarnings + payloadValidation.totalWarnings
  return {
    success: totalErrors === 0,
    specValidation,
    compilation,
    payloadValidation,
    summary: {
      ...own,
      compileErrors: compilation.totalErrors,
      compileWarnings: compilation.totalWarnings,
      validationErrors: payloadValidation.totalErrors,
      validationWarnings: payloadValidation.totalWarnings,
      totalErrors,
      totalWarnings,
      platformsSucceeded: ready,
      platformsFailed: networks.filter((network) => !isReady(network)),
    },
  }
}

/** What the networks of a report are sent. */
export const payloadsOf = ({ compilation }: ProgramBuildReport): ProgramPayloads =>
  Object.fromEntries(Object.entries(compilation?.results ?? {}).map(([network, { payload }]) => [network, payload]))

/** What the networks share, for whoever shows it beside the program. */
export const budgetOf = (spec: AdProgramSpec, networks: string[]) =>
  splitProgramBudget({ ...spec, platforms: networks }, networks)
