import { type Text, text } from '~/packages/core/text'

/** Something that was done at a time. */
export type Dated = { timestamp: string | number | Date }
export type HistoryGroup<Entry> = { label: keyof typeof groupNames; entries: { entry: Entry; index: number }[] }

export const groupNames = {
  recent: text('projects:history.recent', 'Recent'),
  earlierToday: text('projects:history.earlierToday', 'Earlier Today'),
  previousSessions: text('projects:history.previous', 'Previous'),
} satisfies Record<string, Text>

const labels: (keyof typeof groupNames)[] = ['recent', 'earlierToday', 'previousSessions']
const fiveMinutes = 5 * 60_000

/** Parts entries by how long ago they were. Each keeps its place in the list that was given. */
export function groupHistoryEntries<Entry extends Dated>(entries: Entry[], now = new Date()): HistoryGroup<Entry>[] {
  const labelOf = ({ timestamp }: Entry): HistoryGroup<Entry>['label'] => {
    const at = new Date(timestamp)
    if (now.getTime() - at.getTime() < fiveMinutes) return 'recent'
    return at.toDateString() === now.toDateString() ? 'earlierToday' : 'previousSessions'
  }
  const placed = entries.map((entry, index) => ({ entry, index }))
  return labels
    .map((label) => ({ label, entries: placed.filter(({ entry }) => labelOf(entry) === label) }))
    .filter((group) => group.entries.length > 0)
}
