import type { AskedMessage } from '~/packages/core/ai/completeMessages'
import { replyObject } from '~/packages/core/ai/replyObject'
import { goalUnits } from '~/modules/people/services/goalUnits'
import { isObject } from '~/packages/db/isObject'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { Json } from '~/packages/db/database.types'

export type KeyResult = { title: string; target: number; unit: string }
export type Objective = { objective: string; description: string; keyResults: KeyResult[] }
export type Suggestion = {
  suggestedTitle: string
  roleSummary: string
  okrs: Objective[]
  model: string
  isFallback: boolean
}

const wordsOf = (value: unknown, most: number) => (typeof value === 'string' ? value.trim().slice(0, most) : '')
const listOf = (value: unknown) => (Array.isArray(value) ? value.slice(0, 4).filter(isObject) : [])

function keyResultOf({ title, target, unit }: Record<string, unknown>): KeyResult {
  const number = Math.round(Number(target))
  return {
    title: wordsOf(title, 140),
    target: Number.isFinite(number) && number > 0 ? number : 1,
    unit: typeof unit === 'string' && Object.hasOwn(goalUnits, unit) ? unit : 'count',
  }
}

/** What an AI said of somebody's work, in the lengths that the report has room for. Undefined where it said nothing. */
export function normalizeSelfReport(answer: string, model: string): Suggestion | undefined {
  let found: Record<string, unknown>
  try {
    found = replyObject(answer)
  } catch {
    return undefined
  }
  const suggestedTitle = wordsOf(found.suggestedTitle, 80)
  const roleSummary = wordsOf(found.roleSummary, 600)
  const okrs = listOf(found.okrs)
    .map((one) => ({
      objective: wordsOf(one.objective, 140),
      description: wordsOf(one.description, 300),
      keyResults: listOf(one.keyResults)
        .map(keyResultOf)
        .filter(({ title }) => title),
    }))
    .filter(({ objective }) => objective)
  if (!suggestedTitle && !roleSummary && okrs.length === 0) return undefined
  return { suggestedTitle: suggestedTitle || 'Contributor', roleSummary, okrs, model, isFallback: false }
}

/** The goals of a stored report. */
export const storedGoals = (stored: Json): Objective[] =>
  (Array.isArray(stored) ? stored : []).map((one) => {
    const { objective, description, keyResults } = jsonObject(one)
    return {
      objective: jsonText(objective),
      description: jsonText(description),
      keyResults: listOf(keyResults).map(keyResultOf),
    }
  })

/** What is known of somebody's work in a period. */
export type Metrics = Record<string, number | string>

export const suggestionMessages = (metrics: Metrics, focusAreas: string[], language: string): AskedMessage[] => [
  {
    role: 'system',
    content: `You help somebody to write a report about their own work, and to find goals for the next months. Be concrete and fair, invent nothing. Write in the language "${language}". Return ONLY one valid JSON object: {"suggestedTitle": text, "roleSummary": text of at most three sentences, "okrs": at most three of {"objective": text, "description": text, "keyResults": at most three of {"title": text, "target": number, "unit": ${Object.keys(
      goalUnits,
    )
      .map((unit) => `"${unit}"`)
      .join('|')}}}}`,
  },
  { role: 'user', content: JSON.stringify({ metrics, focusAreas }) },
]
