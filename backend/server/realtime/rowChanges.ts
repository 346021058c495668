import type { Caller, Database, Row } from '~/backend/server/database/database'

export type RowChange = {
  id: number
  relation: string
  command: 'INSERT' | 'UPDATE' | 'DELETE'
  happened_at: string
  record: Row | null
  old_record: Row | null
}

export type WatchedRows = {
  /** Logs the changes of these tables from now on. Answers those that there are. */
  watch: (tables: string[]) => Promise<Set<string>>
  /** From now on the changes are another one's to hand on. */
  close: () => void
}

/**
 * Up to where changes were read. One may be written before another one and committed after it, which the snapshot tells. An embedded
 * database that was ended gives the numbers of its last transactions once more; those of its rows go on.
 */
type Place = { snapshot: string; latest: string }

const now = `select pg_current_snapshot()::text as snapshot, (select coalesce(max(id), 0) from realtime.changes)::text as latest`
const read = `
  select pg_current_snapshot()::text as snapshot, (select coalesce(max(id), $2::bigint) from realtime.changes)::text as latest,
    (select json_agg(c order by id) from realtime.changes c where command <> 'WATCH' and (id > $2::bigint
      or written_by >= pg_snapshot_xmin($1::pg_snapshot) and not pg_visible_in_snapshot(written_by, $1::pg_snapshot))) as changes`

/** By then each server has read a change, or its pages have read their lists anew. */
const clearEvery = 60_000
const clear = `delete from realtime.changes where happened_at < now() - interval '1 minute'`

/** Those of the tables `$1` that there are. */
const find = `
  select relname as name, exists (select from pg_trigger where tgrelid = c.oid and tgname = 'log_inserted') as is_logged
  from pg_class c where relnamespace = 'public'::regnamespace and relname = any ($1) and relkind = 'r'`

/** Hands on what changed in watched tables, in the order of the commits and never twice. Each server reads from its own place. */
export async function watchRows(
  database: Database,
  handOn: (changes: RowChange[]) => Promise<void>,
): Promise<WatchedRows> {
  let [place] = await database.query<Place>(now)
  const watched = new Set<string>()
  let reading = Promise.resolve()
  let isWaiting = false
  let isClosed = false

  async function readOn(): Promise<void> {
    isWaiting = false
    const [next] = await database.query<Place & { changes: RowChange[] | null }>(read, [place?.snapshot, place?.latest])
    place = next
    if (next?.changes) await handOn(next.changes)
  }
  const clearing = setInterval(() => void database.query(clear).catch(() => {}), clearEvery)

  await database.listen('row_changes', () => {
    if (isWaiting || isClosed) return
    isWaiting = true
    reading = reading.then(readOn).catch((error: unknown) => console.error('[realtime] Row changes were lost:', error))
  })

  return {
    async watch(tables) {
      const unknown = tables.filter((table) => !watched.has(table))
      // A page asks for hundreds at once.
      const found =
        unknown.length > 0 ? await database.query<{ name: string; is_logged: boolean }>(find, [unknown]) : []
      for (const { name, is_logged } of found) {
        if (!is_logged) await database.query('call realtime.watch($1)', [name])
        watched.add(name)
      }
      return watched
    },
    close() {
      isClosed = true
      clearInterval(clearing)
    },
  }
}

const quoted = (name: string) => `"${name.replaceAll('"', '""')}"`

/**
 * Those of the changes in one table that the caller may see: one question for all of them. The table's own rule is asked
 * about what the rows held, as some of them are gone by now.
 */
export function visibleChanges(
  database: Database,
  caller: Caller,
  table: string,
  changes: RowChange[],
): Promise<RowChange[]> {
  return database.transaction(caller, async (sql) => {
    const name = `public.${quoted(table)}`
    const [rule] = await sql.query<{ text: string }>('select realtime.read_rule($1, $2) as text', [name, caller.role])
    const seen = await sql.query<{ place: number }>(
      `select change.place_of_change as place from json_array_elements($1) with ordinality change (row_of_change, place_of_change)
       cross join lateral json_populate_record(null::${name}, row_of_change) ${quoted(table)} where ${rule?.text ?? 'false'}`,
      [JSON.stringify(changes.map((change) => change.record ?? change.old_record))],
    )
    const places = new Set(seen.map((row) => row.place))
    return changes.filter((_, index) => places.has(index + 1))
  })
}
