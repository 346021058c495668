/*
 * Gives the columns of a companion app new defaults, or puts the recorded ones back. The columns
 * are first turned into a list of steps, which are then carried out one by one, with progress
 * reported through note. The former default is kept in companion_app_changes in the platform's
 * database, and a rollback works from these records. A failing column is counted and reported, and
 * the loop goes on with the next.
 */
import type { Run } from '~/backend/functions/operators/rollout/runs/run'
import type { Sql } from '~/backend/server/database/database'
import { type Companion, withCompanion } from './openCompanion'
import { addPlatformIdentity, platformTables } from './platformIdentity'
import { quoted } from './rules'

type Column = { table: string; name: string; former: string | null }

/**
 * The default comes as SQL text, which can be put back behind "set default" as it is. A column
 * without one still appears, with null, thanks to the left join. Generated and identity columns
 * are left out, since they take no ordinary default.
 */
const read = `
  select c.relname as "table", a.attname as name, pg_get_expr(d.adbin, d.adrelid) as former
  from pg_attribute a join pg_class c on c.oid = a.attrelid and c.relkind = 'r' join pg_namespace n on n.oid = c.relnamespace
  left join pg_attrdef d on d.adrelid = a.attrelid and d.adnum = a.attnum
  where n.nspname = $1 and a.attnum > 0 and not a.attisdropped and a.attgenerated = '' and a.attidentity = ''
  order by c.relname, a.attnum`

/** What a column should begin with: nothing is set where the app has a default that says something else. */
function wantedFor({ name, former }: Column, schema: string): string | undefined {
  // Only the call is exchanged and the rest of the expression stays: coalesce(auth.uid(), x)
  // becomes coalesce("app".platform_user(), x). Once moved, the text no longer holds auth.uid(),
  // so a second execute ends at the next line and makes no step for this column.
  if (former?.includes('auth.uid()')) return former.replaceAll('auth.uid()', `${quoted(schema)}.platform_user()`)
  if (former !== null) return undefined
  if (name === 'created_by') return `${quoted(schema)}.platform_user()`
  return name === 'created_at' || name === 'updated_at' ? 'now()' : undefined
}

const ofColumn = `where slug = $1 and kind = 'default' and table_name = $2 and name = $3`

async function setDefault(
  { slug, schema, sql }: Companion,
  database: Sql,
  column: Column,
  wanted: string,
): Promise<void> {
  const { table, name, former } = column
  // Recorded before the column changes, so that a new default is not left without its former text.
  // A record that is there already stays, and with it the older text.
  await database.query(
    `insert into companion_app_changes (slug, kind, table_name, name, before) values ($1, 'default', $2, $3, $4) on conflict do nothing`,
    [slug, table, name, JSON.stringify({ former })],
  )
  await sql.query(`alter table ${quoted(schema)}.${quoted(table)} alter column ${quoted(name)} set default ${wanted}`)
}

async function restoreDefault({ slug, schema, sql }: Companion, database: Sql, column: Column, former: string | null) {
  const { table, name } = column
  const change = former === null ? 'drop default' : `set default ${former}`
  // The record is deleted only after the column has its former default again. If this statement
  // fails, another rollback can still find it.
  await sql.query(`alter table ${quoted(schema)}.${quoted(table)} alter column ${quoted(name)} ${change}`)
  await database.query(`delete from companion_app_changes ${ofColumn}`, [slug, table, name])
}

/** The steps of a run, each with the column that it changes. */
async function stepsOf(companion: Companion, database: Sql, isRollback: boolean) {
  const columns = await companion.sql.query<Column>(read, [companion.schema])
  if (!isRollback)
    return columns.flatMap((column) => {
      const wanted = platformTables.includes(column.table) ? undefined : wantedFor(column, companion.schema)
      return wanted ? [{ column, work: () => setDefault(companion, database, column, wanted) }] : []
    })
  const kept = await database.query<{ table: string; name: string; before: { former: string | null } }>(
    `select table_name as "table", name, before from companion_app_changes where slug = $1 and kind = 'default'`,
    [companion.slug],
  )
  return kept.flatMap(({ table, name, before }) => {
    // A column that the app no longer has gives no step, and its record stays.
    const column = columns.find((one) => one.table === table && one.name === name)
    return column ? [{ column, work: () => restoreDefault(companion, database, column, before.former) }] : []
  })
}

/** Sets what new rows of an app begin with, or takes that back. */
export const changeDefaults = ({ subject, operation, backend, note }: Run) =>
  withCompanion(backend, subject, async (companion) => {
    await addPlatformIdentity(companion)
    const steps = await stepsOf(companion, backend.database, operation === 'rollback')
    const counts = { processed: 0, succeeded: 0, failed: 0 }
    const tables = new Set<string>()
    await note({ total: steps.length })
    for (const { column, work } of steps) {
      const name = `${column.table}.${column.name}`
      counts.processed += 1
      let problem: string | undefined
      try {
        // oxlint-disable-next-line no-await-in-loop -- one column after the other, so that each can be told of
        await work()
        counts.succeeded += 1
        tables.add(column.table)
      } catch (error) {
        counts.failed += 1
        problem = `${name}: ${error instanceof Error ? error.message : String(error)}`
      }
      // oxlint-disable-next-line no-await-in-loop
      await note(counts, problem ? { error: problem } : { line: name })
    }
    // This counts tables, not columns: three changed columns in one table make 1.
    return { result: { tables_updated: tables.size } }
  })
