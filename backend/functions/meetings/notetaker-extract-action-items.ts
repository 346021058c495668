import * as v from 'valibot'
import { providerOf } from '~/backend/functions/core/ai/provider'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import type { ExtractedItem } from '~/packages/core/meetings/actionItem'
import { extractItems } from './words/extractItems'

const tries = limiter(240, 60 * 60_000)
const body = v.object({
  text: v.pipe(v.string(), v.maxLength(200_000)),
  /** By the clock of whoever asks. */
  today: v.optional(v.pipe(v.string(), v.isoDate())),
})

/** What comes of a talk, while it goes on. */
export default edgeFunction(async (call): Promise<{ actionItems: ExtractedItem[] }> => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { text, today = new Date().toISOString().slice(0, 10) } = await readBody(call.request, body)
  if (!tries.take(call.userId)) throw new FunctionProblem(429, 'Too many requests. Try again in an hour')
  return { actionItems: await extractItems(text, today, await providerOf(call)) }
})
