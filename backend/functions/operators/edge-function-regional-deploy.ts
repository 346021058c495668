import * as v from 'valibot'
import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { canonicalState, functionState } from './regions/functionState'
import { askRegion, isRegion, regionsOf } from './regions/regions'
import { noteEvent } from './rollout/functionRows'
import { requireOperator } from './rollout/requireOperator'
import { requireVersion, rollBack } from './rollout/rollBack'

const function_slug = v.pipe(v.string(), v.maxLength(200))
const reason = v.optional(v.pipe(v.string(), v.maxLength(1000)), '')
const wish = v.object({ function_slug, regions: v.pipe(v.array(v.string()), v.minLength(1), v.maxLength(50)), reason })
const push = v.object({ function_slug, hash: v.string(), reason })

type Attempt = { region: string; success: boolean; skipped: boolean; error?: string }

/** Takes what another region runs. Only what this server has built itself ever answers here. */
async function take({ backend, asService, request }: FunctionCall) {
  const { function_slug: slug, hash, reason: why } = await readBody(request, push)
  const running = (await functionState(backend.database)).find((one) => one.slug === slug)
  if (running?.hash === hash) return { skipped: true }
  if (running && !running.hash) throw new FunctionProblem(409, 'This function is retired')
  const [kept] = await backend.database.query<{ version: number; needs_approval: boolean | null }>(
    `select version_number as version, needs_approval from edge_function_versions left join edge_function_policies using (function_slug)
     where function_slug = $1 and hash = $2`,
    [slug, hash],
  )
  if (!kept) throw new FunctionProblem(409, 'This region has another release. Bring its server to the same one first')
  if (kept.needs_approval)
    throw new FunctionProblem(409, 'There a second operator has to approve it, in its own console')
  await requireVersion(backend, { slug, version: kept.version })
  await asService((sql) => rollBack(sql, { slug, version: kept.version }, null, { pushed: true, reason: why }))
  return { skipped: false }
}

/** Has other regions run what answers here for a function, and says for each what became of it. */
export default edgeFunction(async (call) => {
  if (isRegion(call.request)) return take(call)
  const actor = await requireOperator(call, 'functions.edit')
  const asked = await readBody(call.request, wish)
  const { database } = call.backend
  const own = (await functionState(database)).find(({ slug }) => slug === asked.function_slug)
  if (!own?.hash) throw new FunctionProblem(404, 'There is no such function, or it is retired here')
  const { hash } = own
  const isCanonical = (await canonicalState(database)).some((one) => one.slug === own.slug && one.hash === hash)
  const regions = regionsOf(call.backend)
  const attempts = await Promise.all(
    asked.regions.map(async (code): Promise<Attempt> => {
      const region = regions.find((one) => one.code === code)
      if (region?.isOwn) return { region: code, success: true, skipped: true }
      try {
        if (!region) throw new Error('There is no such region')
        const body = { function_slug: asked.function_slug, hash, reason: asked.reason }
        const { skipped } = await askRegion<{ skipped: boolean }>(region, 'edge-function-regional-deploy', body)
        await database.query(
          'update edge_function_regions set is_deployed = true, matches_canonical = $3 where region = $1 and function_slug = $2',
          [code, asked.function_slug, isCanonical],
        )
        return { region: code, success: true, skipped }
      } catch (error) {
        return { region: code, success: false, skipped: false, error: error instanceof Error ? error.message : '' }
      }
    }),
  )
  const success = attempts.every((attempt) => attempt.success)
  const event = {
    slug: asked.function_slug,
    event: 'pushed_to_regions',
    actor,
    details: { attempts, reason: asked.reason },
  }
  await call.asService((sql) => noteEvent(sql, event))
  return { success, attempts }
})
