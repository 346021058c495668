import * as v from 'valibot'
import { readAgreed } from '~/backend/server/connections/sendOutside'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import {
  chatBody,
  chatPaths,
  chatStyleOf,
  completionOf,
  type ChatAnswer,
  type ChatMessage,
} from '~/packages/core/ai/chatStyles'
import { isObject } from '~/packages/db/isObject'
import { askProvider, type Provider } from './provider'

/** Nothing more is sure of what a provider says. */
export const chatAnswer = v.custom<ChatAnswer>(isObject)

/** What the provider says to a conversation, in at most so many tokens. */
export async function askForWords(
  provider: Provider,
  messages: ChatMessage[],
  most: number,
  signal = AbortSignal.timeout(60_000),
): Promise<string> {
  const body = chatBody({ model: provider.model || undefined, messages, max_tokens: most }, false)
  const answer = await askProvider(provider, chatPaths[chatStyleOf(provider.model)], { body, signal })
  if (answer.status === 429) throw new FunctionProblem(429, 'Too many requests. Wait a minute')
  if (!answer.ok) throw new FunctionProblem(502, 'The AI provider gave no answer')
  return completionOf(await readAgreed(chatAnswer, answer)).content
}
