import type { Companion } from './openCompanion'
import { ownTables } from './platformIdentity'
import { quoted } from './rules'

/** What the platform expects of every table of an app. */
const expected = { created_at: 'timestamptz', updated_at: 'timestamptz', created_by: 'uuid' }

export type MissingColumn = { table: string; column: string; type: string }

/** The columns that tables of an app lack. */
export async function missingColumns(companion: Companion): Promise<{ tables: string[]; missing: MissingColumn[] }> {
  const tables = await ownTables(companion)
  const there = await companion.sql.query<{ table: string; column: string }>(
    `select table_name as "table", column_name as "column" from information_schema.columns
     where table_schema = $1 and column_name = any ($2::text[])`,
    [companion.schema, Object.keys(expected)],
  )
  const known = new Set(there.map(({ table, column }) => `${table}.${column}`))
  const missing = tables.flatMap((table) =>
    Object.entries(expected).flatMap(([column, type]) =>
      known.has(`${table}.${column}`) ? [] : { table, column, type },
    ),
  )
  return { tables, missing }
}

/** Adds them. What is there stays as it is. */
export async function syncColumns(companion: Companion) {
  const { tables, missing } = await missingColumns(companion)
  const errors: string[] = []
  const columns_added: MissingColumn[] = []
  for (const one of missing) {
    const { table, column, type } = one
    try {
      // oxlint-disable-next-line no-await-in-loop -- one connection does one after the other
      await companion.sql.query(
        `alter table ${quoted(companion.schema)}.${quoted(table)} add column if not exists ${quoted(column)} ${type}`,
      )
      columns_added.push(one)
    } catch (error) {
      errors.push(`${table}.${column}: ${error instanceof Error ? error.message : String(error)}`)
    }
  }
  return { errors, tables_processed: tables.length, columns_added }
}
