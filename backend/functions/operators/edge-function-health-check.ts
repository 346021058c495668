import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { checkFunction } from './rollout/checkFunction'
import { requireOperator } from './rollout/requireOperator'
import { beginRun } from './rollout/runs/run'

const check_type = v.optional(v.string(), 'manual')
const wish = v.variant('action', [
  v.object({ action: v.literal('run-single'), function_slug: v.string(), check_type }),
  v.object({ action: v.literal('run-all'), check_type }),
])

/** Checks one function at once, or all of them beside the page. */
export default edgeFunction(async (call) => {
  const actor = await requireOperator(call, 'functions.edit')
  const asked = await readBody(call.request, wish)
  if (asked.action === 'run-all') return beginRun(call, { kind: 'health' }, actor)
  const health = await checkFunction(call.backend, asked.function_slug)
  if (!health) throw new FunctionProblem(404, 'There is no function of this name')
  return { health }
})
