/*
 * Finds where the data of a companion app lies and opens it for one piece of work. The place comes
 * from the registry joined with companion_apps. An app with a sealed address gets a connection of
 * its own that lasts as long as the work, and any other is reached through the platform's database
 * under its schema name. A new address is tried before it is stored, and the same row holds the
 * times of the steps that are done.
 */
import pg from 'pg'
import type { Backend } from '~/backend/server/backend'
import { keyMark, seal, unseal } from '~/backend/server/connections/seal'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

/** The database of a companion app. */
export type Companion = { slug: string; schema: string; sql: Sql }

type Place = { slug: string; schema_name: string | null; sealed: string | null; key_mark: string | null }

/**
 * The left join keeps a registered app that has no place yet. So an unknown slug gives no row and
 * a 404, while a known app without a schema gets as far as the 409 in withCompanion.
 */
const find = `
  select a.master_slug as slug, c.schema_name, c.sealed, c.key_mark
  from app_registry a left join companion_apps c on c.slug = a.master_slug where a.master_slug = $1`

const placeOf = async ({ database }: Pick<Backend, 'database'>, slug: string): Promise<Place> => {
  const [place] = await database.query<Place>(find, [slug])
  if (!place) throw new FunctionProblem(404, 'There is no such companion app')
  return place
}

/** Works with the database of an app, which the registry alone names. */
export async function withCompanion<T>(
  backend: Pick<Backend, 'database' | 'secrets'>,
  slug: string,
  work: (companion: Companion) => Promise<T>,
): Promise<T> {
  const { schema_name: schema, sealed, key_mark } = await placeOf(backend, slug)
  if (!schema) throw new FunctionProblem(409, 'The database of this app is not connected')
  if (!sealed) return work({ slug, schema, sql: backend.database })
  // The mark was stored together with the sealed address. If it differs from that of the present
  // secrets, the caller is asked to connect again and unseal is not tried.
  if (key_mark !== keyMark(backend.secrets))
    throw new FunctionProblem(409, 'The address of this database can no longer be opened. Connect it again')
  const { address } = unseal<{ address: string }>(backend.secrets, slug, sealed)
  const client = await connect(address)
  const query = async <Row>(text: string, values: unknown[] = []) => (await client.query(text, values)).rows as Row[]
  // The connection closes whether the work succeeds or fails. The work must therefore await its
  // queries, since one begun after its promise has settled meets a closed client.
  return work({ slug, schema, sql: { query } }).finally(() => client.end())
}

async function connect(address: string): Promise<pg.Client> {
  const client = new pg.Client({
    connectionString: address,
    connectionTimeoutMillis: 10_000,
    statement_timeout: 60_000,
  })
  // Whoever asks next is told.
  client.on('error', () => {})
  await client.connect().catch((error: unknown) => {
    const reason = error instanceof Error ? error.message : ''
    throw new FunctionProblem(502, 'The database of this app does not answer', { reason })
  })
  return client
}

/** Opens the next step of an app, or closes it again. */
export const noteStep = (
  { database }: Pick<Backend, 'database'>,
  slug: string,
  step: 'tested_at' | 'mapped_at' | 'matched_at',
  isDone: boolean,
) => database.query(`update companion_apps set ${step} = case when $2 then now() end where slug = $1`, [slug, isDone])

/** Keeps where the data of an app lies, once somebody has answered there. */
export async function connectCompanion(backend: Backend, slug: string, address: string): Promise<void> {
  // An unknown slug ends here with a 404, before a connection to the address is tried.
  await placeOf(backend, slug)
  const client = await connect(address)
  await client.end()
  // Connecting again clears the three step times, because they were reached with the former
  // database.
  await backend.database.query(
    `insert into companion_apps (slug, sealed, key_mark) values ($1, $2, $3)
     on conflict (slug) do update set schema_name = 'public', sealed = excluded.sealed, key_mark = excluded.key_mark,
       tested_at = null, mapped_at = null, matched_at = null`,
    [slug, seal(backend.secrets, slug, { address }), keyMark(backend.secrets)],
  )
}
