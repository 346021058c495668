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
  /** Logs the changes of a table from now on. False: there is no such table. */
  watch: (table: string) => Promise<boolean>
  /** From now on the changes are another one's to hand on. */
  close: () => void
}

/** Hands on what changed in watched tables, in the order of the commits and never twice. */
export async function watchRows(
  database: Database,
  handOn: (changes: RowChange[]) => Promise<void>,
): Promise<WatchedRows> {
  await database.query('call realtime.forget_all()')
  const watched = new Set<string>()
  let reading = Promise.resolve()
  let isWaiting = false
  let isClosed = false

  async function read(): Promise<void> {
    isWaiting = false
    const changes = await database.query<RowChange>('delete from realtime.changes returning *')
    if (changes.length > 0) await handOn(changes.toSorted((a, b) => a.id - b.id))
  }

  await database.listen('row_changes', () => {
    if (isWaiting || isClosed) return
    isWaiting = true
    reading = reading.then(read).catch((error: unknown) => console.error('[realtime] Row changes were lost:', error))
  })

  return {
    async watch(table) {
      if (watched.has(table)) return true
      const [found] = await database.query(
        `select 1 from pg_class where relnamespace = 'public'::regnamespace and relname = $1 and relkind = 'r'`,
        [table],
      )
      if (!found) return false
      await database.query('call realtime.watch($1)', [table])
      watched.add(table)
      return true
    },
    close: () => void (isClosed = true),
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
