import { TZDate } from '@date-fns/tz'
import { service, type Database, type Row, type Sql } from '~/backend/server/database/database'
import type { Sample, SampleStart } from './sample'

const home = 'Europe/Oslo'

export function sampleStart(firstStart: Date, passwordHash: string): SampleStart {
  const today = new TZDate(firstStart, home)
  const clockOn = (offset: number, clock: string) => {
    const [hour = 0, minute = 0] = clock.split(':').map(Number)
    return new TZDate(today.getFullYear(), today.getMonth(), today.getDate() + offset, hour, minute, home)
  }
  return {
    passwordHash,
    day: (offset) => {
      const noon = clockOn(offset, '12:00')
      return [noon.getFullYear(), noon.getMonth() + 1, noon.getDate()]
        .map((part) => String(part).padStart(2, '0'))
        .join('-')
    },
    at: (offset, clock) => new Date(clockOn(offset, clock).getTime()).toISOString(),
  }
}

/** Adds the samples that this database does not hold yet, all of them or none. */
export async function loadSamples(
  database: Database,
  samples: Map<string, Sample>,
  now: Date,
  passwordHash: () => Promise<string>,
): Promise<void> {
  await database.script(`
    create table if not exists internal.samples (name text primary key, loaded_at timestamptz not null);
  `)
  const rows = await database.query<{ name: string; loaded_at: string }>(
    'select name, loaded_at from internal.samples order by loaded_at',
  )
  const loaded = new Set(rows.map((row) => row.name))
  const fresh = [...samples].filter(([name]) => !loaded.has(name))
  if (fresh.length === 0) return
  const start = sampleStart(rows[0] ? new Date(rows[0].loaded_at) : now, await passwordHash())
  await database.transaction(service, async (sql) => {
    await sql.query('reset role')
    await sql.query('set constraints all deferred')
    for (const [name, sample] of fresh) {
      for (const [table, tableRows] of Object.entries(sample.rows?.(start) ?? {})) {
        await insert(sql, table, tableRows).catch((error: unknown) => {
          throw new Error(`Sample ${name}, table ${table}: ${error instanceof Error ? error.message : String(error)}`)
        })
      }
    }
    for (const [, sample] of fresh) await sample.afterwards?.(sql, start)
    for (const [name] of fresh) await sql.query('insert into internal.samples values ($1, $2)', [name, now])
  })
  // The embedded database counts nothing by itself, and plans queries badly while it does not know how many rows there are.
  await database.query('analyze')
}

/** Rows with the same columns go in one statement, so that an absent column keeps its default. */
async function insert(sql: Sql, table: string, rows: Row[]): Promise<void> {
  const groups = new Map<string, Row[]>()
  for (const row of rows) {
    const shape = Object.keys(row).sort().join()
    groups.set(shape, [...(groups.get(shape) ?? []), row])
  }
  for (const group of groups.values()) {
    const columns = Object.keys(group[0] ?? {})
      .map((name) => `"${name}"`)
      .join(', ')
    await sql.query(
      `insert into ${table} (${columns}) select ${columns} from json_populate_recordset(null::${table}, $1::json)`,
      [JSON.stringify(group)],
    )
  }
}
