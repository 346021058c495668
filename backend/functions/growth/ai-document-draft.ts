import * as v from 'valibot'
import { providerOf } from '~/backend/functions/core/ai/provider'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { askForMarkup, askForSections } from './proposals/askForText'
import { bodyAround } from './proposals/plainBody'

const words = (most: number) => v.pipe(v.string(), v.maxLength(most))
const markup = words(200_000)
const body = v.object({
  documentType: words(40),
  mode: v.picklist(['draft', 'enhance', 'section']),
  title: v.optional(words(500)),
  instruction: v.optional(words(4000)),
  currentHtml: v.optional(markup),
  selectedText: v.optional(words(20_000)),
  context: v.optional(
    v.object({
      contactName: v.optional(words(300)),
      companyName: v.optional(words(300)),
      notes: v.optional(words(8000)),
      currency: v.optional(words(10)),
      validUntil: v.optional(words(40)),
      items: v.optional(v.array(v.looseObject({ name: words(500) })), []),
    }),
  ),
})

const draftsOfPerson = limiter(20, 60_000)

/** Writes a document, or changes a part of one. Nothing is stored: the page decides what becomes of it. */
export default edgeFunction(async (call) => {
  const { request, userId } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { mode, documentType, ...asked } = await readBody(request, body)
  if (!draftsOfPerson.take(userId)) throw new FunctionProblem(429, 'Too many drafts. Wait a minute')
  const provider = await providerOf(call)
  const { title, instruction, context, currentHtml = '', selectedText } = asked
  if (mode === 'draft') {
    if (provider) {
      const { sections, summary } = await askForSections(provider, documentType, { title, instruction, ...context })
      return { html: bodyAround(documentType, sections), summary }
    }
    const whom = context?.companyName ?? context?.contactName
    const about = title ? `“${title}”` : 'what we offer'
    const text = [`This document sets out ${about}${whom ? ` for ${whom}` : ''}.`, instruction]
      .filter(Boolean)
      .join('\n\n')
    return {
      html: bodyAround(documentType, [{ heading: 'Overview', text }]),
      summary: 'AI is not available here yet. This is a plain document from your details',
    }
  }
  if (!provider) throw new FunctionProblem(503, 'AI is not available here yet, so nothing can be rewritten')
  return mode === 'section'
    ? askForMarkup(provider, 'Rewrite "selectedText", a part of the document "currentHtml". Answer only that part.', {
        instruction: instruction || 'Make it clearer',
        selectedText,
        currentHtml,
      })
    : askForMarkup(provider, 'Improve the texts of this document. Keep its markup, classes and order.', {
        instruction,
        title,
        ...context,
        currentHtml,
      })
})
