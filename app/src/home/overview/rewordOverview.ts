import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'
import { unlessNoProvider } from '~/packages/core/ai/unlessNoProvider'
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
  const answered = await unlessNoProvider(
    createAIGatewayClient().complete({ feature: 'write-overview', messages, signal }),
  )
  return answered && keepsMentions(text, answered.content) ? answered.content.trim() : null
}
