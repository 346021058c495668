import type { Database, Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

export type TimelineRow = Database['public']['Functions']['record_timeline']['Returns'][number]

/** One changed field. What it was before is known of some only. */
export type FieldChange = { field: string; from?: Json; to: Json }

export type TimelineLine = TimelineRow & {
  /** What a change was made to. */
  record?: { id: string; name: string }
  changes: FieldChange[]
}

/** Edits that one person makes within this time read as one. */
const together = 10 * 60_000

/** What an entry is about: it may stand on the page of another record, as that of a deal does with its company. */
function recordOf({ source, title, entity_id }: TimelineRow): TimelineLine['record'] {
  return source === 'change' ? { id: entity_id, name: title.slice(title.indexOf(':') + 1).trim() } : undefined
}

function changesOf({ activity_type, metadata }: TimelineRow): FieldChange[] {
  const { updates, previous, fix_data, previous_data } = jsonObject(metadata)
  if (activity_type === 'ai_data_fix') return differences(fix_data, previous_data)
  return activity_type === 'updated' ? differences(updates, previous) : []
}

function differences(updates: Json | undefined, previous: Json | undefined): FieldChange[] {
  const before = jsonObject(previous)
  return Object.entries(jsonObject(updates)).flatMap(([field, to = null]) => {
    if (field in before && before[field] === to) return []
    return [{ field, to, ...(field in before ? { from: before[field] ?? null } : {}) }]
  })
}

/** An earlier change of the same field tells what it was at first. */
function joined(later: FieldChange[], earlier: FieldChange[]): FieldChange[] {
  const start = (change: FieldChange) => earlier.find(({ field }) => field === change.field)
  return [
    ...later.map((change) => {
      const first = start(change)
      return first && 'from' in first ? { ...change, from: first.from } : change
    }),
    ...earlier.filter(({ field }) => !later.some((change) => change.field === field)),
  ]
}

/** Orders, bills and invoices write their steps out in words: each of them is told, however fast they follow. */
const isStep = ({ description }: TimelineRow) => description?.startsWith('status: ') ?? false

/** Newest first. Of what happened at one moment, such as with an order that came paid, its beginning stands lowest. */
const byTime = (one: TimelineRow, other: TimelineRow) =>
  Date.parse(other.happened_at) - Date.parse(one.happened_at) ||
  Number(one.activity_type === 'created') - Number(other.activity_type === 'created')

/** What to read on the page of a record. */
export function timelineLines(rows: TimelineRow[]): TimelineLine[] {
  const lines: TimelineLine[] = []
  for (const row of rows.toSorted(byTime)) {
    const line = { ...row, record: recordOf(row), changes: changesOf(row) }
    const last = lines.at(-1)
    const isSameEdit =
      last?.activity_type === 'updated' &&
      row.activity_type === 'updated' &&
      last.source === row.source &&
      last.actor_id === row.actor_id &&
      last.record?.id === line.record?.id &&
      !(isStep(last) && isStep(row)) &&
      Date.parse(last.happened_at) - Date.parse(row.happened_at) < together
    if (isSameEdit) last.changes = joined(last.changes, line.changes)
    else lines.push(line)
  }
  // A change that was taken back at once leaves nothing to tell.
  return lines.flatMap((line) => {
    if (line.activity_type !== 'updated') return [line]
    const changes = line.changes.filter(({ from, to }) => from !== to)
    return changes.length > 0 ? [{ ...line, changes }] : []
  })
}
