import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import { keepsMentions } from './mentions'

const task =
  'You write the first lines of a work day. Reword the text so that it reads as one calm, friendly paragraph in ' +
  'the same language. Keep every fact, add none, and copy everything in double square brackets exactly as it is.'

/** The text in the words of the connected AI; null where there is none, or where it made something up. */
export async function rewordOverview(text: string, signal: AbortSignal): Promise<string | null> {
  const messages = [
    { role: 'system' as const, content: task },
    { role: 'user' as const, content: text },
  ]
  const { id, content } = await createAIGatewayClient().complete({ messages, signal })
  // Without a provider the backend answers plainly, and says so in the id.
  return !id.startsWith('plain-') && keepsMentions(text, content) ? content.trim() : null
}
