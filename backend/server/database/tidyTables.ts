import type { Sql } from './database'

const changedTables = `
  select format('%I.%I', schemaname, relname) as name from pg_stat_user_tables
  where n_mod_since_analyze > 50 + n_live_tup * 0.1 or n_dead_tup > 50 + n_live_tup * 0.2`

/**
 * Counts the rows of tables that changed much and takes away what updates left behind, as a server does by itself.
 * Without it queries are planned for empty tables. Answers which tables it were.
 */
export async function tidyTables(sql: Sql): Promise<string[]> {
  const tables = await sql.query<{ name: string }>(changedTables)
  for (const { name } of tables) await sql.query(`vacuum (analyze) ${name}`)
  return tables.map((table) => table.name)
}
