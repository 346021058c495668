/*
 * Prepares a companion app for the platform: it stores the address of its database, pairs people
 * and workspaces, and compares columns. Connect stands apart, because the other operations go
 * through withCompanion, which needs a database that is connected already. Connecting, mapping and
 * syncing are logged after their work is done, whereas discover leaves no log entry. Mapping and
 * column results also go to noteStep, which sets or clears a time on the app.
 */
import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { buildMapping } from './companions/buildMapping'
import { connectCompanion, noteStep, withCompanion } from './companions/openCompanion'
import { missingColumns, syncColumns } from './companions/syncColumns'
import { requireOperator } from './rollout/requireOperator'

const app_slug = v.pipe(v.string(), v.maxLength(100))
const address = v.pipe(v.string(), v.regex(/^postgres(ql)?:\/\//, 'Enter an address that begins with postgres://'))
const wish = v.variant('operation', [
  v.object({ operation: v.picklist(['build-mapping', 'discover', 'sync']), app_slug }),
  v.object({ operation: v.literal('connect'), app_slug, address: v.pipe(address, v.maxLength(1000)) }),
])

/** Connects the database of a companion app, tells it who people of the platform are there, and adds the columns that it lacks. */
export default edgeFunction(async (call) => {
  const actor = await requireOperator(call, 'functions.edit')
  const asked = await readBody(call.request, wish)
  const { backend } = call
  const note = (action: string, details: object = {}) =>
    call.asService((sql) =>
      sql.query(
        `insert into super_admin_log (action, target_type, target_name, super_admin_id, details) values ($1, 'companion_app', $2, $3, $4)`,
        [action, asked.app_slug, actor, details],
      ),
    )
  if (asked.operation === 'connect') {
    await connectCompanion(backend, asked.app_slug, asked.address)
    // No details are passed here, so no part of the address reaches the log.
    await note('connect_companion_app')
    return { connected: true }
  }
  return withCompanion(backend, asked.app_slug, async (companion) => {
    if (asked.operation === 'build-mapping') {
      const mapping = await buildMapping(companion, backend.database)
      await noteStep(backend, asked.app_slug, 'mapped_at', true)
      await note('map_companion_app')
      return { mapping }
    }
    // Sync adds columns first, and the tables are then compared once more below. So matched_at
    // rests on what is there afterwards: a column that could not be added is still missing and
    // clears the time.
    const sync = asked.operation === 'sync' ? await syncColumns(companion) : undefined
    if (sync)
      await note('add_companion_columns', {
        added: sync.columns_added.map(({ table, column }) => `${table}.${column}`),
      })
    const discovered = await missingColumns(companion)
    await noteStep(backend, asked.app_slug, 'matched_at', discovered.missing.length === 0)
    return sync ? { sync } : { discovered }
  })
})
