import { ensureGatewayOk } from '~/packages/core/ai/gatewayErrors'
import { readGatewayStream } from '~/packages/core/ai/gatewayStream'
import { omnarFetch } from '~/packages/db/omnarFetch'

type Ask = {
  question: string
  history: { role: 'user' | 'assistant'; content: string }[]
  /** The articles that the person is offered. */
  articles: string[]
  role?: string | null
  signal: AbortSignal
}

/** The answer of the help assistant, piece by piece. */
export async function* askAssistant({ signal, ...body }: Ask): AsyncGenerator<string> {
  const answer = await omnarFetch('help-assistant', { body, signal })
  await ensureGatewayOk(answer, 'The help does not answer')
  if (answer.body) yield* readGatewayStream(answer.body, 'completions')
}
