/*
 * Goes through the regions one by one and finds out which migrations and tables each lacks. The
 * own region is compared directly, and any other is asked over its function with the names known
 * here. Each outcome is stored in platform_regions and noted on the run before the next region
 * begins, so progress can be followed and a late failure loses nothing.
 */
import type { Outcome, Run } from '~/backend/functions/operators/rollout/runs/run'
import { compareSchema, knownMigrations, knownTables, type Parity } from './migrations'
import { askRegion, keepRegions } from './regions'

export type ParitySummary = { region: string; pending_count: number | null; missing_tables?: string[]; error?: string }

/**
 * A failed scan stores its problem but keeps the time and the findings of the last good one, as
 * its other values are null. A good scan clears the problem, and an empty list of missing tables
 * does replace the old one.
 */
const kept = `update platform_regions set scan_problem = $2, scanned_at = case when $2::text is null then now() else scanned_at end,
  pending_count = coalesce($3, pending_count), missing_tables = coalesce($4, missing_tables) where code = $1`

/** Compares the files of the schema with what the database of each region has run. */
export async function compareMigrations({ backend, note }: Run): Promise<Outcome> {
  const { database } = backend
  const known_migrations = await knownMigrations()
  // Without a list of files there is nothing to measure a region by, so the run stops before any
  // region is asked.
  if (known_migrations.length === 0) throw new Error('No migrations discovered')
  const regions = await keepRegions(backend)
  const tables = await knownTables(database)
  const summaries: ParitySummary[] = []
  await note({ total: regions.length })
  for (const region of regions) {
    let found: Parity | undefined
    let problem: string | undefined
    try {
      const body = { known_migrations, include_tables: true, tables }
      // oxlint-disable-next-line no-await-in-loop -- each region is told of as soon as it has answered
      found = await (region.isOwn
        ? compareSchema(database, known_migrations, tables)
        : askRegion<Parity>(region, 'regional-migrations-parity', body))
    } catch (error) {
      problem = error instanceof Error ? error.message : String(error)
    }
    // After a failure found is undefined and adds nothing, so pending_count stays null: unknown,
    // and not zero.
    summaries.push({ region: region.code, pending_count: null, ...found, error: problem })
    const values = [region.code, problem ?? null, found?.pending_count ?? null, found?.missing_tables ?? null]
    // oxlint-disable-next-line no-await-in-loop
    await database.query(kept, values)
    const failed = summaries.filter(({ error }) => error).length
    // Counted anew after each region: with three done and one of them failed, this is processed 3,
    // failed 1, succeeded 2.
    const counts = { processed: summaries.length, failed, succeeded: summaries.length - failed }
    // oxlint-disable-next-line no-await-in-loop
    await note(counts, { error: problem && `${region.code.toUpperCase()}: ${problem}` })
  }
  // One region with a problem marks the whole run as failed, though the summaries of the others
  // are still returned.
  return { result: { summaries }, hasFailed: summaries.some(({ error }) => error) }
}
