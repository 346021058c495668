import type { SupabaseClient } from '@supabase/supabase-js'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { mustWait, queueWrite } from '~/packages/core/offline/writeQueue'
import { backendClient } from '~/packages/db/backendClient'
import { queryInBatches } from '~/packages/db/queryInBatches'
import { ownChange, whileWriting } from '~/shared/live/ownChanges'
import { withValues } from './cachedRows'
import type { Change, Changed, RecordKind, RecordRow } from './recordKind'
import { requireChanged } from './requireChanged'

/** The table is known only by its name here: `RecordKind` says what its rows are. */
const backend: SupabaseClient = backendClient

/** Sends what can be sent twice without harm; undefined if it has to wait for a connection. */
async function sendOrWait<Answer>(
  table: string,
  ids: string[],
  send: () => Promise<Answer>,
): Promise<Answer | undefined> {
  if (await mustWait(table, ids)) return undefined
  try {
    return await send()
  } catch (error) {
    if (isNetworkFailure(error)) return undefined
    throw error
  }
}

/**
 * Stores a new record, now or as soon as there is a connection. Sent again after a lost answer it is still the same one. Where no list
 * is refreshed for it, `write` is `whileWriting`, and its echo does that.
 */
export async function storeRecord<Row extends RecordRow>(
  { table, nameOf }: Pick<RecordKind<Row>, 'table' | 'nameOf'>,
  row: Change<Row>,
  write: (change: PromiseLike<Row>) => Promise<Row> = ownChange,
): Promise<Row> {
  const stored = await sendOrWait(table, [row.id], () =>
    write(
      backend
        .from(table)
        .upsert(row)
        .select()
        .single()
        .throwOnError()
        .then(({ data }) => data),
    ),
  )
  if (stored) return stored
  const waiting = { ...row, updated_at: new Date().toISOString() } as Row
  await queueWrite({ kind: 'insert', resource: table, label: nameOf(waiting), row })
  return waiting
}

/** As many as are changed well within the time that one request has, and fewer than it answers. */
const mostAtOnce = 500

/**
 * Changes records, each to values of its own, all or none of some hundred; without a connection as soon as there is one. `seen` are the
 * records as the person saw them. Answers them as they were and as they are.
 */
export async function storeChanges<Row extends RecordRow>(
  { kind, table, nameOf, words }: Pick<RecordKind<Row>, 'kind' | 'table' | 'nameOf' | 'words'>,
  changes: Change<Row>[],
  seen: Map<string, Record<string, unknown>>,
): Promise<Changed<Row>[]> {
  const ids = changes.map(({ id }) => id)
  const stored = await sendOrWait(table, ids, async () => {
    const found: Changed<Row>[] = []
    for (let first = 0; first < changes.length; first += mostAtOnce) {
      const asked = { p_kind: kind, p_changes: changes.slice(first, first + mostAtOnce) }
      // oxlint-disable-next-line no-await-in-loop -- together they would wait for each other in the database
      const { data } = await whileWriting(backend.rpc('change_records', asked).throwOnError())
      found.push(...data)
    }
    const changed = requireChanged<Changed<Row>>(found)
    await ownChange(Promise.resolve(changed.map(({ after }) => after)))
    return changed
  })
  if (stored) return stored
  const waiting = changes.map(({ id, ...values }) => {
    const before = { id, ...seen.get(id) } as Row
    return { id, values, before, after: withValues(before, values) }
  })
  for (const { id, values, before } of waiting) {
    const known = Object.entries(before).filter(([column]) => column in values)
    await queueWrite({
      kind: 'update',
      resource: table,
      label: 'deleted_at' in values ? words.deleted(1) : nameOf(before),
      key: { column: 'id', value: id },
      values,
      replaced: Object.fromEntries(known),
    })
  }
  return waiting
}

/** Deletes records for good and answers those that are gone. What hangs on them goes or stays by the keys of its table. */
export async function deleteRecords<Row extends RecordRow>(
  { table, erase }: Pick<RecordKind<Row>, 'table' | 'erase'>,
  ids: string[],
): Promise<Row[]> {
  if (erase) return requireChanged<Row>(await erase(ids))
  const remove = (some: string[]) => backend.from(table).delete().in('id', some).select()
  return requireChanged<Row>((await queryInBatches(ids, remove, { atOnce: 1 })).data)
}
