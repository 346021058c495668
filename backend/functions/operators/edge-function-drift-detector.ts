import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { compareWithSource } from './rollout/compareWithSource'
import { requireOperator } from './rollout/requireOperator'
import { beginRun } from './rollout/runs/run'

const wish = v.object({ mode: v.literal('scan'), function_slug: v.optional(v.string()) })

/** Compares what answers for a function with its source, or does so for all of them beside the page. */
export default edgeFunction(async (call) => {
  const actor = await requireOperator(call, 'functions.edit')
  const { function_slug } = await readBody(call.request, wish)
  return function_slug ? compareWithSource(call.backend, function_slug) : beginRun(call, { kind: 'source' }, actor)
})
