export type Span = { start_time: string; end_time: string | null }

/** Shorter ones are a coffee. */
const shortest = 15 * 60_000

/** The time between entries of a day that belongs to none of them, by the entry after it. Entries may overlap. */
export function gapsBefore(entries: Span[]): Map<Span, { start: string; seconds: number }> {
  const gaps = new Map<Span, { start: string; seconds: number }>()
  let reached = Infinity
  for (const entry of entries.toSorted((a, b) => a.start_time.localeCompare(b.start_time))) {
    const { start_time, end_time } = entry
    const start = Date.parse(start_time)
    if (start - reached >= shortest) {
      gaps.set(entry, { start: new Date(reached).toISOString(), seconds: (start - reached) / 1000 })
    }
    reached = Math.max(reached === Infinity ? 0 : reached, Date.parse(end_time ?? start_time))
  }
  return gaps
}
