import type { Companion } from './openCompanion'
import { quoted } from './rules'

/**
 * Brings the app what tells its rules who somebody of the platform is there: `platform_user()` answers the app's own id of the
 * person who is signed in.
 */
export async function addPlatformIdentity({ sql, schema }: Companion): Promise<void> {
  const own = quoted(schema)
  const statements = [
    ...['platform_people', 'platform_workspaces'].flatMap((table) => [
      `create table if not exists ${own}.${table} (platform_id uuid primary key, local_id uuid not null)`,
      `alter table ${own}.${table} enable row level security`,
    ]),
    `create or replace function ${own}.platform_user() returns uuid language sql stable security definer set search_path = ${own}
     as $$ select local_id from ${own}.platform_people where platform_id = auth.uid() $$`,
    // Whoever signs in there under the usual role is asked by it.
    `do $$ begin
       if exists (select from pg_roles where rolname = 'authenticated') then
         grant execute on function ${own}.platform_user() to authenticated;
       end if;
     end $$`,
  ]
  // oxlint-disable-next-line no-await-in-loop -- each builds on the one before
  for (const statement of statements) await sql.query(statement)
}

/** What the platform keeps beside the app's own rows. */
export const platformTables = ['platform_people', 'platform_workspaces', 'platform_settings']

/** The tables with the app's own rows. */
export async function ownTables({ sql, schema }: Companion): Promise<string[]> {
  const rows = await sql.query<{ name: string }>(
    'select tablename as name from pg_tables where schemaname = $1 and tablename <> all ($2::text[]) order by tablename',
    [schema, platformTables],
  )
  return rows.map(({ name }) => name)
}
