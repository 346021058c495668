import { callFunction } from '~/packages/db/callFunction'

export type AskedMessage = { role: 'system' | 'user'; content: string }

/** What the AI answers to some messages; without a provider, or where it refuses, it throws. */
export async function completeMessages(messages: AskedMessage[], max_tokens: number, model?: string): Promise<string> {
  const { choices } = await callFunction('zorvex-ai', { model, messages, max_tokens })
  return choices[0]?.message.content ?? ''
}
