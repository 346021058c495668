export type DwellEvent = { page_id: string; dwell_ms: number }

/** Shorter looks are leafing. */
const least = 1000

export type DwellClock = {
  /** The screen in view from now on; none while nobody can see it. */
  look: (pageId: string | null, now: number) => void
  /** What has added up since the last time. Each millisecond is told once. */
  take: (now: number) => DwellEvent[]
}

/** Measures how long each screen is looked at. */
export function createDwellClock(): DwellClock {
  let totals = new Map<string, number>()
  let current: string | null = null
  let since = 0
  const count = (now: number) => {
    if (current !== null) totals.set(current, (totals.get(current) ?? 0) + now - since)
    since = now
  }
  return {
    look(pageId, now) {
      count(now)
      current = pageId
    },
    take(now) {
      count(now)
      const events = [...totals].map(([page_id, total]) => ({ page_id, dwell_ms: Math.round(total) }))
      totals = new Map()
      return events.filter(({ dwell_ms }) => dwell_ms > least)
    },
  }
}
