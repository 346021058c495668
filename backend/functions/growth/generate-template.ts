import * as v from 'valibot'
import { providerOf } from '~/backend/functions/core/ai/provider'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { askForSections } from './proposals/askForText'
import { bodyAround } from './proposals/plainBody'

const body = v.object({
  prompt: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(4000)),
  documentType: v.pipe(v.string(), v.regex(/^[a-z_]{1,40}$/)),
})
const draftsOfPerson = limiter(10, 60_000)

/** Writes a template from a wish. Without a provider it is a plain one with the wish as its text, and says so. */
export default edgeFunction(async (call) => {
  const { request, userId } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { prompt, documentType } = await readBody(request, body)
  if (!draftsOfPerson.take(userId)) throw new FunctionProblem(429, 'Rate limit exceeded')
  const provider = await providerOf(call)
  if (!provider) return { html: bodyAround(documentType, [{ heading: 'Overview', text: prompt }]), is_plain: true }
  const { sections } = await askForSections(provider, documentType, {
    instruction: `A template that is used for many customers. ${prompt}`,
  })
  return { html: bodyAround(documentType, sections), is_plain: false }
})
