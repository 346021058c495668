import * as v from 'valibot'
import { askForJson } from '~/backend/functions/core/ai/askForJson'
import { providerFor } from '~/backend/functions/core/ai/provider'
import { fetchPublicText } from '~/backend/functions/core/fetching/fetchPublicText'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { textOf } from '~/packages/core/markup/textOf'
import { requireOperator } from './rollout/requireOperator'

const short = v.pipe(v.string(), v.maxLength(200))
const wish = v.object({
  docs_url: v.pipe(v.string(), v.trim(), v.url('Enter a whole address, with https://'), v.maxLength(2000)),
  integration_name: short,
  integration_key: short,
})

const line = v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(600))
const steps = v.object({
  steps: v.pipe(v.array(v.object({ title: line, text: line })), v.minLength(1), v.maxLength(12)),
})

const task = `Write the steps by which an administrator gets the keys of this service or allows access, from its documentation below.
Each has a short title and one or two plain sentences. Leave out what the documentation does not say.
Answer as JSON: {"steps": [{"title": "…", "text": "…"}]}.`

/** Writes the steps by which people connect a service, from the documentation of its provider. */
export default edgeFunction(async (call) => {
  await requireOperator(call, 'functions.edit')
  const { docs_url, integration_name, integration_key } = await readBody(call.request, wish)
  const provider = providerFor(null, call.backend.database)
  if (!provider) throw new FunctionProblem(503, 'No AI provider is connected. Write the steps by hand')
  const { text } = await fetchPublicText(docs_url, 1_000_000)
  const data = `Service: ${integration_name} (${integration_key})\n\n${textOf(text).slice(0, 40_000)}`
  const wizard_config = await askForJson(provider, { task, data, most: 1500 }, steps)
  if (!wizard_config) throw new FunctionProblem(502, 'The documentation did not say how to connect it')
  return { wizard_config }
})
