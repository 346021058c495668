import * as v from 'valibot'
import { providerOf } from '~/backend/functions/core/ai/provider'
import { translateText } from '~/backend/functions/core/ai/translateText'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'

const request = v.object({
  text: v.pipe(v.string(), v.maxLength(1000)),
  targetLanguage: v.pipe(v.string(), v.regex(/^[\p{L} -]{2,40}$/u)),
})
const translations = limiter(20, 60_000)

/** What callers hear, in another language. */
export default edgeFunction(async (call) => {
  const { text, targetLanguage } = await readBody(call.request, request)
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  if (!translations.take(call.userId)) throw new FunctionProblem(429, 'Too many attempts. Wait a minute')
  const provider = await providerOf(call)
  if (!provider) throw new FunctionProblem(503, 'Translation failed')
  const { translated_text } = await translateText(provider, text, targetLanguage)
  return { translatedText: translated_text }
})
