import { arrow } from '~/packages/core/languages/arrow'
import { comma } from '~/packages/core/languages/comma'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { FieldChange } from '~/shared/records/timeline/timelineLines'
import { writeDay } from '~/shared/ui/days'

/** What lines keep for the database, and not for people. */
const bookkeeping =
  /^(category|entity_type|entity_id|entity_name|name|actor_name|actor_email|changes|result|severity|client|source|metadata|correlation_id|description|ip_address|user_agent|provider_type|invited_email|override|action|scope|.*_ids?)$/

const isShown = (value: Json | undefined) =>
  value !== null && value !== undefined && value !== '' && typeof value !== 'object'

/** A value as it reads in a list. */
export function shownValue(value: Json | undefined): string {
  if (value === null || value === undefined || value === '') return '—'
  if (Array.isArray(value)) return value.map(shownValue).join(comma())
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

/** Some records, such as pay runs, are called by their day. */
export const shownName = (name: string, locale: string): string =>
  /^\d{4}-\d\d-\d\d$/.test(name) ? writeDay(name, locale) : name

type Writing = { change: (change: FieldChange) => string; fact: (field: string, value: Json) => string }

/** As other programs read it. */
const plainly: Writing = {
  change: ({ field, from, to }) => `${field}: ${shownValue(from)} ${arrow()} ${shownValue(to)}`,
  fact: (field, value) => `${field.replaceAll('_', ' ')}: ${shownValue(value)}`,
}

/** What a line is about, in one line: the record, else what changed, else the first facts that it holds. */
export function auditSummary(details: Json | undefined, writing = plainly): string {
  const said = jsonObject(details)
  const name = jsonText(said.entity_name) || jsonText(said.workspace_name)
  if (name) return name
  if (Array.isArray(said.changes) && said.changes.length > 0) {
    return said.changes
      .map(jsonObject)
      .map(({ field, oldValue = null, newValue = null }) =>
        writing.change({ field: jsonText(field), from: oldValue, to: newValue }),
      )
      .join(comma())
  }
  if (jsonText(said.description)) return jsonText(said.description)
  const facts = Object.entries(said).flatMap(([key, value = null]) =>
    !bookkeeping.test(key) && isShown(value) ? [[key, value] as const] : [],
  )
  // An address says by itself what it is.
  const words = facts
    .slice(0, 3)
    .map(([key, value]) => (typeof value === 'string' && value.includes('@') ? value : writing.fact(key, value)))
  return words.join(comma()) || '—'
}
