/** How many files of the release have arrived, and when the last one did. */
export type Progress = { count: number; end: number }

export function readProgress(): Progress | undefined {
  try {
    const files = performance.getEntriesByType('resource').filter(({ name }) => name.includes('/assets/'))
    const ends = files.map((file) => (file as PerformanceResourceTiming).responseEnd)
    return { count: files.length, end: Math.max(0, ...ends) }
  } catch {
    return undefined
  }
}

/** Without any reading the time alone decides; a first reading is given one more interval. */
export function hasAdvanced(now: Progress | undefined, before: Progress | undefined): boolean {
  if (!now) return false
  if (!before) return true
  return now.count > before.count || now.end > before.end + 1
}

export type Connection = { saveData?: boolean; effectiveType?: string; downlink?: number }

/** After this long a start that no longer advances has failed. */
export function softCeiling({ saveData, effectiveType = '', downlink = 0 }: Connection = {}): number {
  if (saveData || ['slow-2g', '2g', '3g'].includes(effectiveType)) return 75_000
  return downlink > 0 && downlink < 1.5 ? 60_000 : 30_000
}

export const hardCeiling = 90_000

type Check = {
  elapsed: number
  ceiling: number
  isAssetMissing: boolean
  now: Progress | undefined
  before: Progress | undefined
}

/** Time alone never ends a start while its files still arrive, up to the hard ceiling. */
export function hasFailed({ elapsed, ceiling, isAssetMissing, now, before }: Check): boolean {
  if (isAssetMissing || elapsed >= hardCeiling) return true
  return elapsed >= ceiling && !hasAdvanced(now, before)
}
