/*
 * Compares what each region runs with the canonical functions and stores the result per region and
 * function. The canonical list is read once, before the loop, so all regions are measured against
 * the same release. A region that fails is recorded with its problem and the loop goes on to the
 * next.
 */
import type { Outcome, Run } from '~/backend/functions/operators/rollout/runs/run'
import { canonicalState, functionState, type FunctionState } from './functionState'
import { askRegion, keepRegions } from './regions'

/**
 * Rows of functions that have left the canonical list go in the same statement that writes the
 * others. The two parts touch different slugs, so they don't collide.
 */
const written = `
  with gone as (delete from edge_function_regions where region = $1 and function_slug not in (select slug from jsonb_to_recordset($2::jsonb) f (slug text)))
  insert into edge_function_regions (function_slug, region, is_deployed, matches_canonical)
  select slug, $1, deployed, matches from jsonb_to_recordset($2::jsonb) f (slug text, deployed boolean, matches boolean)
  on conflict (function_slug, region) do update set is_deployed = excluded.is_deployed, matches_canonical = excluded.matches_canonical`

/** Asks every region which functions it has. */
export async function syncRegions({ backend, note }: Run): Promise<Outcome> {
  const { database } = backend
  const regions = await keepRegions(backend)
  const canonical = await canonicalState(database)
  await note({ total: regions.length })
  let failed = 0
  for (const [index, region] of regions.entries()) {
    let problem: string | null = null
    try {
      const { functions } = region.isOwn
        ? { functions: await functionState(database) }
        : // oxlint-disable-next-line no-await-in-loop -- each region is told of as soon as it has answered
          await askRegion<{ functions: FunctionState[] }>(region, 'edge-function-regional-sync', { action: 'state' })
      const hashes = new Map(functions.map(({ slug, hash }) => [slug, hash]))
      // With a:h1 and b:h2 as canonical, a region answering a:h1 and b:null gets a as deployed and
      // matching, and b as not deployed with matches null. Functions that only the region knows
      // are passed over.
      const rows = canonical.map(({ slug, hash }) => {
        const there = hashes.get(slug)
        return { slug, deployed: Boolean(there), matches: there ? there === hash : null }
      })
      // oxlint-disable-next-line no-await-in-loop
      await database.query(written, [region.code, JSON.stringify(rows)])
    } catch (error) {
      problem = error instanceof Error ? error.message : String(error)
      failed += 1
    }
    // A failure leaves synced_at alone, so it keeps telling when the last success was.
    const kept =
      'update platform_regions set sync_problem = $2, synced_at = case when $2::text is null then now() else synced_at end where code = $1'
    // oxlint-disable-next-line no-await-in-loop
    await database.query(kept, [region.code, problem])
    // These notes stand outside the try, so the error that ends a stopped run isn't taken for a
    // region's problem.
    const counts = { processed: index + 1, failed, succeeded: index + 1 - failed }
    // oxlint-disable-next-line no-await-in-loop
    await note(counts, { error: problem ? `${region.code.toUpperCase()}: ${problem}` : undefined })
  }
  return { hasFailed: failed > 0 }
}
