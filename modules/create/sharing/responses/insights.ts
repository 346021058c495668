export type ReactionCount = { page_id: string; emoji: string; count: number }
export type Insights = {
  /** The screens of the design, in their order. */
  pages: { page_id: string }[]
  reactions: ReactionCount[]
  /** How long each screen was looked at, in milliseconds. */
  times: Map<string, number>
}
export type ScreenInsight = { page_id: string; number: number; dwell: number; reactions: ReactionCount[] }

/** What is known of each screen, in their order. Those that are gone from the design come last. */
export function insightsByScreen({ pages, reactions, times }: Insights): ScreenInsight[] {
  const known = pages.map(({ page_id }) => page_id)
  const seen = new Set([...known, ...reactions.map(({ page_id }) => page_id), ...times.keys()])
  return [...seen].map((page_id, index) => ({
    page_id,
    number: index + 1,
    dwell: times.get(page_id) ?? 0,
    reactions: reactions.filter((reaction) => reaction.page_id === page_id),
  }))
}

/** Single clicks, as they are stored, added up. */
export function countReactions(rows: { page_id: string; emoji: string }[]): ReactionCount[] {
  const counts = new Map<string, ReactionCount>()
  for (const { page_id, emoji } of rows) {
    const known = counts.get(`${page_id} ${emoji}`)
    if (known) known.count += 1
    else counts.set(`${page_id} ${emoji}`, { page_id, emoji, count: 1 })
  }
  return [...counts.values()]
}

/** "3:32" */
export function clockOf(milliseconds: number): string {
  const seconds = Math.round(milliseconds / 1000)
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60]
  const pad = (part: number) => String(part).padStart(2, '0')
  return hours > 0 ? `${hours}:${pad(minutes)}:${pad(seconds % 60)}` : `${minutes}:${pad(seconds % 60)}`
}

type Given = { status: string; author_name: string; anonymous_id: string | null; user_id: string | null }

/** What each person decided last, of rows that begin with the newest. */
export function latestByPerson<Row extends Given>(rows: Row[]): Row[] {
  const seen = new Set<string>()
  return rows.filter(({ user_id, anonymous_id, author_name }) => {
    const person = user_id ?? anonymous_id ?? author_name
    return !seen.has(person) && seen.add(person)
  })
}
