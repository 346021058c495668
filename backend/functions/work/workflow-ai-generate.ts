import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { askForJson } from '~/backend/functions/core/ai/askForJson'
import { providerOf } from '~/backend/functions/core/ai/provider'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { readItems } from './automations/catalogueItems'
import { draft, knownNodes } from './automations/draftNodes'
import { matchSentence } from './automations/matchSentence'

const body = v.object({
  prompt: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(2000)),
  /** Without them all apps count as switched on. */
  enabled_app_keys: v.optional(v.array(v.string())),
})
const draftsOfPerson = limiter(20, 60_000)

const task = `Turn the wish of a person into the steps of an automation: one trigger, then conditions and actions.
Use only what this catalogue has: CATALOGUE
Texts are in the language of the wish, and may hold {{field keys}} of the trigger. Answer with one JSON object and nothing else:
{"nodes": [{"type": "trigger" | "condition" | "action", "category": item key, "config": {}}]}
The config of an action holds its settings, that of a condition {"conditions": [{"field", "operator", "value"}]}, that of the trigger
"scheduling.scheduled" {"schedule": {"frequency", "time", "days_of_week", "day_of_month"}}. If nothing fits, answer {"nodes": []}.`

/** Drafts an automation from a sentence and stores nothing. Without a provider its words are looked up in the catalogue. */
export default edgeFunction(async (call) => {
  const { request, userId, asCaller } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { prompt, enabled_app_keys } = await readBody(request, body)
  if (!draftsOfPerson.take(userId)) throw new FunctionProblem(429, 'Too many drafts. Wait a minute')
  const items = await asCaller((sql) => readItems(sql, enabled_app_keys))
  const provider = await providerOf(call)
  const question = { task: task.replace('CATALOGUE', () => JSON.stringify(items)), data: prompt, most: 2000 }
  const answer = provider && (await askForJson(provider, question, draft))
  const nodes = provider ? (answer ? knownNodes(answer, items) : []) : matchSentence(prompt, items)
  return { nodes: nodes.map((node) => ({ id: randomUUID(), ...node })) }
})
