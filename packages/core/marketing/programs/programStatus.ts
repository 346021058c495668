export const platformStatuses = [
  'draft',
  'skipped',
  'compiling',
  'compiled',
  'publishing',
  'live',
  'paused',
  'not_eligible',
  'failed',
  'error',
] as const
export type ProgramPlatformStatus = (typeof platformStatuses)[number]

export const programStatuses = [
  'draft',
  'compiling',
  'compiled',
  'publishing',
  'live',
  'paused',
  'failed',
  'needs_attention',
] as const
export type ProgramStatus = (typeof programStatuses)[number]

export type StatedPlatform = { status: string; updated_at: string; ad_health?: unknown }

/** After this long without a step a publication is stuck. */
export const stuckAfter = 600_000

const refused = new Set<unknown>(['disapproved', 'partially_disapproved'])

export const hasRefusedAds = ({ ad_health: health }: Pick<StatedPlatform, 'ad_health'>): boolean =>
  typeof health === 'object' && health !== null && 'approval_status' in health && refused.has(health.approval_status)

export const isStuck = ({ status, updated_at }: StatedPlatform, now = Date.now()): boolean =>
  status === 'publishing' && now - Date.parse(updated_at) > stuckAfter

/** One word for a whole program, for lists. What can be done follows from each network's own state. */
export function rollupProgramStatus(platforms: StatedPlatform[], now = Date.now()): ProgramStatus {
  const used = platforms.filter(({ status }) => status !== 'skipped')
  const some = (...statuses: string[]) => used.some(({ status }) => statuses.includes(status))
  const all = (wanted: string) => used.every(({ status }) => status === wanted)
  if (used.length === 0) return 'draft'
  if (some('not_eligible')) return 'needs_attention'
  if (all('live')) return platforms.some(hasRefusedAds) ? 'needs_attention' : 'live'
  if (all('paused')) return 'paused'
  if (some('failed', 'error')) return 'needs_attention'
  if (some('publishing')) {
    const running = used.filter(({ status }) => status === 'publishing')
    return running.every((one) => isStuck(one, now)) ? 'needs_attention' : 'publishing'
  }
  if (some('compiling')) return 'compiling'
  return all('compiled') ? 'compiled' : 'draft'
}
