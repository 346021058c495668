/*
 * Copies the registry of integrations into the database of each companion app that has a slug. The
 * list is read once, so all apps get the same one, and is then written app by app through
 * withCompanion. An app that fails is reported in the results under its slug, and the next one
 * still gets its turn.
 */
import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { withCompanion } from './companions/openCompanion'
import { quoted } from './companions/rules'
import { requireOperator } from './rollout/requireOperator'

const wish = v.object({ action: v.literal('push-all'), config_type: v.literal('integrations') })

type Pushed = { ok: boolean; error?: string }

/** Writes the list of integrations into every companion app, and says for each whether it arrived. */
export default edgeFunction(async (call) => {
  await requireOperator(call, 'functions.edit')
  const { config_type } = await readBody(call.request, wish)
  const { database } = call.backend
  const apps = await database.query<{ slug: string }>(
    'select master_slug as slug from app_registry where master_slug is not null order by name',
  )
  // Ids and times mean something only in this database and are left out. Without any integration
  // jsonb_agg gives null, which coalesce turns into an empty list.
  const [list] = await database.query<{ value: object }>(
    `select coalesce(jsonb_agg(to_jsonb(r) - 'id' - 'created_at' - 'updated_at' order by display_order, key), '[]') as value
     from integration_registry r`,
  )
  // Can be repeated at will: the table is made only where it is missing, and the row is replaced
  // under its name. An error becomes a result, as a rejection would end the loop below.
  const push = (slug: string) =>
    withCompanion(call.backend, slug, async ({ sql, schema }): Promise<Pushed> => {
      const table = `${quoted(schema)}.platform_settings`
      await sql.query(
        `create table if not exists ${table} (name text primary key, value jsonb not null, updated_at timestamptz not null)`,
      )
      // With this on, roles that are subject to row level security see only the rows that a policy
      // grants them.
      await sql.query(`alter table ${table} enable row level security`)
      await sql.query(
        `insert into ${table} values ($1, $2, now()) on conflict (name) do update set value = excluded.value, updated_at = now()`,
        [config_type, JSON.stringify(list?.value ?? [])],
      )
      return { ok: true }
    }).catch((error: unknown): Pushed => ({ ok: false, error: error instanceof Error ? error.message : String(error) }))
  const results: Record<string, Pushed> = {}
  // oxlint-disable-next-line no-await-in-loop -- those in our own database would wait for each other anyway
  for (const { slug } of apps) results[slug] = await push(slug)
  return { results }
})
