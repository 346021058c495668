import { useQuery } from '@tanstack/react-query'
import { languageOfTag } from '~/packages/core/languages/formats'
import { translations } from '~/packages/core/translations'
import { useSettled } from '~/shared/ui/useSettled'
import { parseTriageAnswer, tokensFor, triageQuestion, triageTask, type Triage, type TriageItem } from './triage'

const unchanged: Triage = new Map()
/** Whoever ticks off several entries in a row is asked about once. */
const rest = 1500

/**
 * A finer order of the first entries, with a reason for each. It is there when an AI has answered; without one, or where that fails,
 * the plain order stays, and nobody is told.
 */
export function useAiTriage(items: TriageItem[], { enabled = true, max = 12 } = {}): Triage {
  const language = languageOfTag(translations.language)
  const first = enabled ? items.slice(0, max) : []
  const question = useSettled(triageQuestion(first), rest)
  const isWanted = first.length > 0 && question !== '[]'
  const { data } = useQuery({
    queryKey: ['ai-triage', question, language],
    queryFn: async ({ signal }) => {
      // The plain order needs none of it.
      const { createAIGatewayClient } = await import('~/packages/core/ai/aiGatewayClient')
      const request = createAIGatewayClient().complete({
        messages: [
          { role: 'system', content: `${triageTask} Write the reasons in the language "${language}".` },
          { role: 'user', content: question },
        ],
        temperature: 0,
        max_tokens: tokensFor(first.length),
        feature: 'sort-catch-up',
        signal,
      })
      const answer = await request.catch(() => undefined)
      return (answer && parseTriageAnswer(answer.content)) ?? unchanged
    },
    enabled: isWanted,
    staleTime: Infinity,
    placeholderData: (before) => before,
  })
  return (isWanted && data) || unchanged
}
