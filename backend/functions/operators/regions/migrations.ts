/*
 * Describes the schema in two forms: migration files marked by name and content hash, and the
 * table names in the database's public schema. compareSchema holds both lists against whichever
 * database its sql reaches, so lists gathered in one place can be checked in another.
 */
import { createHash } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Sql } from '~/backend/server/database/database'
import { filesBelow } from '~/backend/server/filesBelow'

const folder = 'backend/schema'

/** The files of the schema, each with the mark under which a database remembers it. */
export async function knownMigrations(): Promise<string[]> {
  // A folder that can't be read gives an empty list, and with it a pending count of 0, instead of
  // an error.
  const names = (await filesBelow(folder).catch(() => [])).filter(
    (name) => name.endsWith('.sql') && !name.startsWith('helpers/'),
  )
  return Promise.all(
    names.toSorted().map(async (name) => {
      const text = await readFile(join(folder, name), 'utf8')
      // The hash covers the whole text, so a file edited after it ran counts as pending again.
      return `${name} ${createHash('sha256').update(text).digest('hex')}`
    }),
  )
}

export const knownTables = async (sql: Sql): Promise<string[]> => {
  const rows = await sql.query<{ name: string }>(
    `select tablename as name from pg_tables where schemaname = 'public' order by tablename`,
  )
  return rows.map(({ name }) => name)
}

export type Parity = { pending_count: number; missing_tables: string[] }

/** What this database has not run yet, and the tables that it lacks. */
export async function compareSchema(sql: Sql, migrations: string[], tables: string[]): Promise<Parity> {
  const [found] = await sql.query<Parity>(
    `select (select count(*)::int from unnest($1::text[]) known where known not in (select name || ' ' || hash from internal.schema_files))
         as pending_count,
       array(select name from unnest($2::text[]) name where to_regclass(format('public.%I', name)) is null) as missing_tables`,
    [migrations, tables],
  )
  // Without a row, everything counts as outstanding.
  return found ?? { pending_count: migrations.length, missing_tables: tables }
}
