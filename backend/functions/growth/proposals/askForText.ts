import * as v from 'valibot'
import { askForJson } from '~/backend/functions/core/ai/askForJson'
import type { Provider } from '~/backend/functions/core/ai/provider'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

const written = v.object({
  sections: v.pipe(v.array(v.object({ heading: v.string(), text: v.string() })), v.minLength(1), v.maxLength(12)),
  summary: v.optional(v.string()),
})

/** The texts of a new document, each with its heading. Amounts and addresses are no matter of the model. */
export async function askForSections(provider: Provider, documentType: string, data: object) {
  const task = `Write the texts of a business document of the kind "${documentType.replaceAll('_', ' ')}" in plain, warm, precise language: two to five short sections, in the language of the instruction, else of the title.
Customer, items, prices, totals and terms are printed by the system: don't repeat them, and promise nothing that the data doesn't say.
Answer with one JSON object and nothing else: {"sections": [{"heading": "...", "text": "..."}], "summary": "one sentence on what you wrote"}`
  const answer = await askForJson(provider, { task, data: JSON.stringify(data), most: 3000 }, written)
  if (!answer) throw new FunctionProblem(502, 'The AI gave no usable answer. Try again')
  return answer
}

/** Changes markup as somebody wishes, and nothing else of it. */
export async function askForMarkup(provider: Provider, task: string, data: object) {
  const form = `${task}
Text in double braces such as {{contact.full_name}} is filled in later: keep it as it is.
Answer with one JSON object and nothing else: {"html": "...", "summary": "one sentence on what you changed"}`
  const schema = v.object({ html: v.pipe(v.string(), v.regex(/\S/)), summary: v.optional(v.string()) })
  const answer = await askForJson(provider, { task: form, data: JSON.stringify(data), most: 8000 }, schema)
  if (!answer) throw new FunctionProblem(502, 'No content returned')
  return answer
}
