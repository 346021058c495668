import { jsonObject } from '~/packages/db/jsonObject'

export type AiInsight = { title: string; detail: string; priority: 'high' | 'medium' | 'low'; category: string }

const most = 8

const wordsOf = (value: unknown): string => (typeof value === 'string' ? value.trim() : '')

function listIn(answer: string): unknown[] {
  try {
    const found: unknown = JSON.parse(answer.slice(answer.indexOf('['), answer.lastIndexOf(']') + 1))
    return Array.isArray(found) ? found : []
  } catch {
    return []
  }
}

/** What an AI answered, as far as it can be shown. */
export function parseAiInsights(answer: string): AiInsight[] {
  return listIn(answer)
    .flatMap((one): AiInsight[] => {
      const { title, detail, priority, category } = jsonObject(one as never)
      const wanted = wordsOf(priority).toLowerCase()
      if (!wordsOf(title)) return []
      return [
        {
          title: wordsOf(title),
          detail: wordsOf(detail),
          priority: wanted === 'high' || wanted === 'low' ? wanted : 'medium',
          category: wordsOf(category) || 'general',
        },
      ]
    })
    .slice(0, most)
}
