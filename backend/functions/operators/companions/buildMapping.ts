/*
 * Pairs the people and workspaces of a companion app with those of the platform and writes the
 * pairs into two tables beside the app's own. The app is read first, and its keys narrow the
 * queries on the platform's side. Two rows belong together when their lowercased address or name
 * is equal and occurs just once on either side. The function platform_user() later looks people up
 * among these pairs.
 */
import type { Sql } from '~/backend/server/database/database'
import { groupBy } from '~/backend/server/groupBy'
import type { Companion } from './openCompanion'
import { addPlatformIdentity } from './platformIdentity'
import { quoted } from './rules'

type Own = { id: string; key: string }
type Mapped = { name: string; platform_id: string; local_id: string }

/** The table of the app that holds its people or workspaces, by the names that such tables have. */
async function readOwn({ sql, schema }: Companion, tables: string[], column: string): Promise<Own[]> {
  // Tables in the app's schema win over those in auth, then the earlier name in the list wins:
  // with profiles and users both in public, profiles is read. The schema auth is considered only
  // where the app's own schema is public.
  const [found] = await sql.query<{ schema: string; name: string }>(
    `select table_schema as schema, table_name as name from information_schema.columns
     where (table_schema = $1 or table_schema = 'auth' and $1 = 'public') and table_name = any ($2::text[]) and column_name = $3
     order by table_schema = 'auth', array_position($2::text[], table_name::text) limit 1`,
    [schema, tables, column],
  )
  // Without such a table the list is empty, and keepPairs then removes all stored pairs of that
  // kind.
  if (!found) return []
  return sql.query<Own>(
    `select id, lower(btrim(${quoted(column)})) as key from ${quoted(found.schema)}.${quoted(found.name)}
     where ${quoted(column)} <> '' order by id limit 100000`,
  )
}

/**
 * Makes the table match the pairs in one statement: rows that are not among them go, the others
 * are added or get a new local_id. An empty list clears the table, since <> all holds for an empty
 * array. A platform_id may occur only once in the pairs, or on conflict would meet the same row
 * twice and the statement would fail. The maps from uniqueIn keep to that.
 */
async function keepPairs({ sql, schema }: Companion, table: string, pairs: Mapped[]): Promise<void> {
  await sql.query(
    `with gone as (delete from ${quoted(schema)}.${table} where platform_id <> all ($1::uuid[]))
     insert into ${quoted(schema)}.${table} (platform_id, local_id) select * from unnest($1::uuid[], $2::uuid[])
     on conflict (platform_id) do update set local_id = excluded.local_id`,
    [pairs.map((pair) => pair.platform_id), pairs.map((pair) => pair.local_id)],
  )
}

/** Of several with one name none is meant for certain. */
function uniqueIn<Row extends { key: string }>(rows: Row[]): Map<string, Row> {
  // Rows with the keys a, b, b leave a map that holds a alone.
  const groups = groupBy(rows, ({ key }) => key)
  return new Map([...groups].flatMap(([key, [row, ...others]]) => (row && others.length === 0 ? [[key, row]] : [])))
}

function pairUp(own: Own[], platform: { id: string; key: string; name: string }[]): Mapped[] {
  const known = uniqueIn(platform)
  return [...uniqueIn(own)].flatMap(([key, { id }]) => {
    const found = known.get(key)
    return found ? [{ name: found.name, platform_id: found.id, local_id: id }] : []
  })
}

/** Finds the app's people by their address and its workspaces by their name, and tells the app who they are on the platform. */
export async function buildMapping(companion: Companion, database: Sql) {
  // Creates the two tables if need be, so that keepPairs has something to write to.
  await addPlatformIdentity(companion)
  const [people, workspaces] = [
    await readOwn(companion, ['people', 'profiles', 'members', 'users'], 'email'),
    await readOwn(companion, ['workspaces', 'organizations', 'teams', 'studios'], 'name'),
  ]
  // An address counts once its owner has confirmed it.
  const users = await database.query<{ id: string; key: string; name: string }>(
    `select id, lower(email) as key, email as name from auth.users where email_confirmed_at is not null and lower(email) = any ($1::text[])`,
    [people.map(({ key }) => key)],
  )
  const companies = await database.query<{ id: string; key: string; name: string }>(
    'select id, lower(btrim(name)) as key, name from workspaces where deleted_at is null and lower(btrim(name)) = any ($1::text[])',
    [workspaces.map(({ key }) => key)],
  )
  const user_mappings = pairUp(people, users)
  const workspace_mappings = pairUp(workspaces, companies)
  await keepPairs(companion, 'platform_people', user_mappings)
  await keepPairs(companion, 'platform_workspaces', workspace_mappings)
  return {
    user_mappings,
    workspace_mappings,
    total_users: people.length,
    unmapped_users: people.length - user_mappings.length,
  }
}
