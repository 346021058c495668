import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import type { AdProgramSpec } from './adProgramSpec'
import { budgetOf, type ProgramBuildReport } from './buildAdProgram'
import { googleCampaignTypes } from './googleCampaignTypes'
import { mediaFor } from './platformCompiler'

/** One thing that is still missing, or worth a look. `key` leads to where it is put right, `field` to its place in the builder. */
export type ReviewIssue = {
  level: 'error' | 'warning' | 'info'
  message: string
  note?: string
  field?: string
  key?: string
  platform?: string
}

/** An account as a program needs to know it. */
export type ProgramAccount = { platform: string; isSignedIn: boolean; currency: string }

export type ProgramSafety = {
  isStopped: boolean
  /** The most that all ads may cost a day, in the program's currency. */
  cap?: number
}

/**
 * Words alone are shown among what people search for; beside a film from YouTube a picture stands for the company. The post of a
 * creator brings its own.
 */
function needsPicture(spec: AdProgramSpec, platform: string): boolean {
  const { sparkAdsEnabled, creatorCode } = spec.platformOverrides?.tiktok ?? {}
  if (platform === 'tiktok') return !sparkAdsEnabled || !creatorCode
  return platform !== 'google' || googleCampaignTypes(spec).some((type) => type !== 'search')
}

/** Networks that show films of the library; at Google they come from YouTube. */
export const takesFilms = (platform: string) => platform === 'meta' || platform === 'tiktok'

function missingMedia(spec: AdProgramSpec, platform: string): ReviewIssue[] {
  const own = mediaFor(spec, platform).filter(({ kind }) => kind !== 'video' || takesFilms(platform))
  if (own.length > 0 || !needsPicture(spec, platform)) return []
  return [
    { level: 'error', message: 'Choose an image from Files for this network', field: 'creative.mediaAssets', platform },
  ]
}

function missingFilm(spec: AdProgramSpec): ReviewIssue[] {
  if (!googleCampaignTypes(spec).includes('youtube') || spec.platformOverrides?.google?.youtubeUrl) return []
  const message = 'Type the address of the video that Google shows from YouTube'
  return [{ level: 'error', message, field: 'platformOverrides.google.youtubeUrl', platform: 'google' }]
}

export const otherMoney = (account: string, program: string) =>
  `This account pays in ${account}, and the program in ${program}. Choose another one`

/** Nobody has signed in there yet. */
export const notConnected = 'This network is not connected yet'

function missingAccount(spec: AdProgramSpec, platform: string, accounts: ProgramAccount[]): ReviewIssue[] {
  const account = accounts.find((one) => one.platform === platform)
  const key = `connection_${platform}`
  if (!account) return [{ level: 'error', message: notConnected, key, platform }]
  if (!account.isSignedIn) return [{ level: 'error', message: 'This network needs a new sign-in', key, platform }]
  if (account.currency === spec.budget.currency) return []
  const message = otherMoney(account.currency, spec.budget.currency)
  return [{ level: 'error', message, field: 'budget.currency', platform }]
}

/** What holds up the start, though not the publication. */
function findObstacles(spec: AdProgramSpec, networks: AdPlatform[], { isStopped, cap }: ProgramSafety): ReviewIssue[] {
  const countsActs = /conversions|purchases/.test(spec.objective.primary)
  const found: [isSo: boolean, issue: ReviewIssue][] = [
    [
      isStopped,
      { level: 'warning', message: 'All ads are stopped. Until that is lifted none can start', key: 'emergency_pause' },
    ],
    [
      cap !== undefined && budgetOf(spec, networks).daily > cap,
      { level: 'warning', message: 'This program costs more a day than all ads together may', key: 'spend_cap' },
    ],
    [
      networks.includes('google') && countsActs,
      { level: 'info', message: 'Google Ads counts what you have set up under Conversions', key: 'conversion_events' },
    ],
    ...(['meta', 'linkedin'] as const).map((platform): [boolean, ReviewIssue] => [
      networks.includes(platform) && countsActs,
      { level: 'info', message: 'What people do on your page is not counted here. The ads bring visits', platform },
    ]),
  ]
  return found.flatMap(([isSo, issue]) => (isSo ? [issue] : []))
}

/** All that stands between a program and its publication, the same for the page and the server. */
export function findMissing(
  spec: AdProgramSpec,
  networks: AdPlatform[],
  report: ProgramBuildReport,
  accounts: ProgramAccount[],
  safety: ProgramSafety = { isStopped: false },
): ReviewIssue[] {
  const results = [
    ['', report.specValidation] as const,
    ...Object.entries(report.compilation?.results ?? {}),
    ...Object.entries(report.payloadValidation?.results ?? {}),
  ]
  const told = (level: 'error' | 'warning'): ReviewIssue[] =>
    results.flatMap(([platform, result]) =>
      result[level === 'error' ? 'errors' : 'warnings']
        // Publishing sees to that by itself.
        .filter(({ code }) => code !== 'MISSING_IMAGE_HASH')
        .map(({ field, message, suggestion, platformNote, code }) => ({
          level,
          message,
          note: suggestion ?? platformNote,
          field,
          ...(code === 'INVALID_ALLOCATION' && { key: 'platform_allocation' }),
          ...(networks.some((one) => one === platform) && { platform }),
        })),
    )
  const issues: ReviewIssue[] = [
    ...(networks.length === 0 ? [{ level: 'error' as const, message: 'Choose a network', field: 'platforms' }] : []),
    ...told('error'),
    ...networks.flatMap((platform) => missingMedia(spec, platform)),
    ...(networks.includes('google') ? missingFilm(spec) : []),
    ...networks.flatMap((platform) => missingAccount(spec, platform, accounts)),
    ...findObstacles(spec, networks, safety),
    ...told('warning'),
  ]
  // Several campaigns and groups find the same.
  const seen = new Set<string>()
  return issues.filter(({ message, platform = '' }) => {
    const name = `${platform} ${message}`
    return seen.has(name) ? false : seen.add(name)
  })
}
