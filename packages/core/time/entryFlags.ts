/** What somebody did in the product while a timer ran. */
export type ActivityEvent = { title: string; category: string; source: string; created_at: string }

export const flagRisks = ['none', 'low', 'medium', 'high'] as const
export type FlagRisk = (typeof flagRisks)[number]

/** What a review says to managers alone. */
export type InternalReview = { noProductivity: boolean; possibleBot: boolean; risk?: FlagRisk; note?: string }

export type TimeEntryFlags = {
  risk: 'low' | 'medium' | 'high'
  zeroActivity: boolean
  noProductivity: boolean
  possibleBot: boolean
  confirmedRealDespiteIdle: boolean
  note: string
  at: string
}

/** So many actions tell something of their rhythm. */
const leastActions = 8
/** A timer of so many seconds without a single action is noticed. */
const idleSeconds = 1500
const lowScore = 40

/** Whether the actions came as regularly or as fast as no person makes them. */
export function detectBotCadence(events: Pick<ActivityEvent, 'created_at'>[]): { possible: boolean; reason: string } {
  const none = { possible: false, reason: '' }
  const times = events
    .map(({ created_at }) => Date.parse(created_at))
    .filter((time) => !Number.isNaN(time))
    .toSorted((a, b) => a - b)
  if (times.length < leastActions) return none
  const gaps = times.slice(1).map((time, index) => time - (times[index] ?? 0))
  const mean = gaps.reduce((sum, gap) => sum + gap, 0) / gaps.length
  if (mean <= 0) return none
  const deviation = Math.sqrt(gaps.reduce((sum, gap) => sum + (gap - mean) ** 2, 0) / gaps.length)
  if (deviation / mean < 0.15) {
    const reason = 'Actions ran at an almost perfectly regular cadence — consistent with a script rather than a person.'
    return { possible: true, reason }
  }
  if (mean < 2500 && gaps.length >= 15) {
    return { possible: true, reason: 'A very high, sustained action rate was recorded — faster than manual use.' }
  }
  return none
}

type Judged = {
  elapsedSeconds: number
  platformActivity: ActivityEvent[]
  ai?: InternalReview
  aiScore?: number
  confirmedRealDespiteIdle?: boolean
}

/** What managers may want to ask about a stopped timer; undefined for nearly all of them. */
export function buildTimeEntryFlags(
  { elapsedSeconds, platformActivity, ai, aiScore, confirmedRealDespiteIdle = false }: Judged,
  now = new Date(),
): TimeEntryFlags | undefined {
  const zeroActivity = elapsedSeconds >= idleSeconds && platformActivity.length === 0
  const cadence = detectBotCadence(platformActivity)
  const possibleBot = cadence.possible || ai?.possibleBot === true
  const isLow = aiScore !== undefined && aiScore < lowScore
  const noProductivity = ai?.noProductivity === true || (zeroActivity && (confirmedRealDespiteIdle || isLow))
  if (!possibleBot && !noProductivity && !confirmedRealDespiteIdle) return undefined
  const isHigh = ai?.risk === 'high' || possibleBot || (confirmedRealDespiteIdle && zeroActivity)
  const isMedium = ai?.risk === 'medium' || zeroActivity || noProductivity
  const reasons = [
    zeroActivity && 'no recorded platform activity for the whole session',
    noProductivity && 'little or no productive output detected',
    possibleBot && (cadence.reason || 'possible automated / bot activity'),
    confirmedRealDespiteIdle && 'employee confirmed it was real work despite the idle warning',
  ]
  return {
    risk: isHigh ? 'high' : isMedium ? 'medium' : 'low',
    zeroActivity,
    noProductivity,
    possibleBot,
    confirmedRealDespiteIdle,
    note: ai?.note?.trim() || `Flagged: ${reasons.filter(Boolean).join('; ')}.`,
    at: now.toISOString(),
  }
}
