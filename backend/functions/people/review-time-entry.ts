import * as v from 'valibot'
import { providerOf } from '~/backend/functions/core/ai/provider'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { reviewWords } from './time/reviewWords'

const text = v.pipe(v.string(), v.maxLength(4000))
const body = v.object({
  workspace_id: v.string(),
  description: v.pipe(text, v.trim(), v.nonEmpty()),
  duration_minutes: v.number(),
  project_name: v.optional(v.nullable(text)),
  tags: v.optional(v.nullable(v.array(text))),
  activity_summary: v.optional(text),
  zero_activity: v.optional(v.boolean()),
})

/** Says how well the words of an entry tell what was done, before it is stored. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const entry = await readBody(call.request, body)
  const provider = await providerOf(call)
  const review = provider && (await reviewWords(provider, entry).catch(() => undefined))
  return review ? { reviewed: true as const, ...review } : { reviewed: false as const }
})
