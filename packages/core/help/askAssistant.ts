import { ensureGatewayOk } from '~/packages/core/ai/gatewayErrors'
import { readGatewayStream } from '~/packages/core/ai/gatewayStream'
import type { HelpText } from '~/packages/core/help/findArticles'
import { omnarFetch } from '~/packages/db/omnarFetch'

type Ask = {
  question: string
  history: { role: 'user' | 'assistant'; content: string }[]
  articles: HelpText[]
  signal: AbortSignal
}

/** The answer of the help assistant, piece by piece. */
export async function* askAssistant({ signal, ...body }: Ask): AsyncGenerator<string> {
  const answer = await omnarFetch('help-assistant', { body, signal })
  await ensureGatewayOk(answer, 'The help does not answer')
  if (answer.body) yield* readGatewayStream(answer.body, 'completions')
}
