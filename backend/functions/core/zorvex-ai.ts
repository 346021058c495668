import * as v from 'valibot'
import { askForWords } from '~/backend/functions/core/ai/askForWords'
import { providerFor, requireAi, spendingWorkspace } from '~/backend/functions/core/ai/provider'
import { businessFacts } from '~/backend/functions/knowledge/documents/businessFacts'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'

const tries = limiter(60, 60 * 60_000)
const words = v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(20_000))
const message = v.object({ role: v.picklist(['system', 'user', 'assistant']), content: words })
const body = v.object({
  /** One question, or a conversation. */
  prompt: v.optional(words),
  messages: v.optional(v.pipe(v.array(message), v.minLength(1), v.maxLength(50))),
  max_tokens: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(4000)), 1000),
})

/** Answers a question in words, for any module. The model is the one that this copy of the platform has chosen. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { prompt, messages, max_tokens } = await readBody(call.request, body)
  const asked = messages ?? (prompt ? [{ role: 'user' as const, content: prompt }] : undefined)
  if (!asked) throw new FunctionProblem(400, 'Ask something first')
  const workspaceId = await spendingWorkspace(call)
  await requireAi(workspaceId, call.backend.database)
  const provider = providerFor(workspaceId, call.backend.database, 'write-text')
  if (!provider) throw new FunctionProblem(503, 'AI is not available here yet')
  if (!tries.take(call.userId)) throw new FunctionProblem(429, 'Too many questions. Try again in an hour')
  const facts = await businessFacts(call, workspaceId)
  const text = await askForWords(provider, [...facts, ...asked], max_tokens)
  return { text, choices: [{ message: { role: 'assistant', content: text } }] }
})
