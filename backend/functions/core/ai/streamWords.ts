import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { chatBody, chatPaths, chatStyleOf, type ChatMessage } from '~/packages/core/ai/chatStyles'
import { readGatewayStream } from '~/packages/core/ai/gatewayStream'
import { askProvider, type Provider } from './provider'

/** What the provider says to a conversation, piece by piece, in at most so many tokens. */
export async function* streamWords(
  provider: Provider,
  messages: ChatMessage[],
  most: number,
  signal: AbortSignal,
): AsyncGenerator<string> {
  const style = chatStyleOf(provider.model)
  const body = chatBody({ model: provider.model || undefined, messages, max_tokens: most }, true)
  const answer = await askProvider(provider, chatPaths[style], { body, signal })
  if (!answer.ok || !answer.body) throw new FunctionProblem(502, 'The AI provider gave no answer')
  yield* readGatewayStream(answer.body, style)
}
