import * as v from 'valibot'
import { askForWords } from '~/backend/functions/core/ai/askForWords'
import { providerOf } from '~/backend/functions/core/ai/provider'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'

const tries = limiter(60, 60 * 60_000)
const body = v.object({
  prompt: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(20_000)),
  max_tokens: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(4000)), 1000),
})

/** Answers one question in words, for any module. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Nobody is signed in')
  const { prompt, max_tokens } = await readBody(call.request, body)
  const provider = await providerOf(call)
  if (!provider) throw new FunctionProblem(503, 'No AI provider is connected')
  if (!tries.take(call.userId)) throw new FunctionProblem(429, 'Too many questions. Try again in an hour')
  return { text: await askForWords(provider, [{ role: 'user', content: prompt }], max_tokens) }
})
