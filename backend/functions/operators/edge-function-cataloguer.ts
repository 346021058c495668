import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { catalogue } from './rollout/catalogue'
import { requireOperator } from './rollout/requireOperator'
import { beginRun } from './rollout/runs/run'

const size = v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(200))
const wish = v.object({
  all: v.optional(v.boolean(), false),
  /** Also those that were described since they last changed. */
  force: v.optional(v.boolean(), false),
  skip_llm: v.optional(v.boolean(), false),
  limit: v.optional(size, 50),
})

/** Has functions described: all of them beside the page, or at once some of those that changed since the last time. */
export default edgeFunction(async (call) => {
  const actor = await requireOperator(call, 'functions.edit')
  const { all, force, skip_llm, limit } = await readBody(call.request, wish)
  if (all) return beginRun(call, { kind: 'catalogue', wishes: { skip_llm } }, actor)
  const rows = await call.backend.database.query<{ function_slug: string; description: string | null }>(
    `select r.function_slug, r.description from edge_function_registry r
     join edge_function_versions v on v.function_slug = r.function_slug and v.version_number = r.current_version
     where status = 'active' and ($1 or catalogued_at is null or catalogued_at < v.created_at)
     order by catalogued_at nulls first, r.function_slug limit $2`,
    [force, limit],
  )
  return catalogue(call.backend, rows, !skip_llm)
})
