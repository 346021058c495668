import { catalogue } from '~/backend/functions/operators/rollout/catalogue'
import type { Outcome, Run } from './run'

/** Has every function described, in pieces, so that somebody can stop it. */
export async function catalogueAll({ backend, wishes, note }: Run): Promise<Outcome> {
  const withAi = wishes.skip_llm !== true
  const rows = await backend.database.query<{ function_slug: string; description: string | null }>(
    `select function_slug, description from edge_function_registry where status = 'active' order by function_slug`,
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
