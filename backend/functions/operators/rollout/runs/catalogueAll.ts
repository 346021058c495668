import { catalogue } from '~/backend/functions/operators/rollout/catalogue'
import type { Outcome, Run } from './run'

/** Has every function described, in pieces, so that somebody can stop it. AI goes on where an earlier run ended. */
export async function catalogueAll({ backend, wishes, note }: Run): Promise<Outcome> {
  const withAi = wishes.skip_llm !== true
  const rows = await backend.database.query<{ function_slug: string; description: string | null }>(
    `select r.function_slug, r.description from edge_function_registry r
     join edge_function_versions v on v.function_slug = r.function_slug and v.version_number = r.current_version
     where status = 'active' and (not $1 or ai_summary is null or catalogued_at < v.created_at) order by r.function_slug`,
    [withAi],
  )
  const size = withAi ? 5 : 200
  const result = { catalogued: 0, attempted: 0, llm_summaries: 0 }
  await note({ total: rows.length })
  for (let offset = 0; offset < rows.length; offset += size) {
    // oxlint-disable-next-line no-await-in-loop -- one piece follows the other
    const done = await catalogue(backend, rows.slice(offset, offset + size), withAi)
    result.catalogued += done.catalogued
    result.attempted += done.attempted
    result.llm_summaries += done.llm_summaries
    // oxlint-disable-next-line no-await-in-loop
    await note({ processed: result.attempted, succeeded: result.catalogued })
  }
  return { result }
}
