import { callFunction } from '~/packages/db/callFunction'

/** What the AI says to a question. Without a provider, or without an answer, it throws. */
export async function askZorvex(prompt: string, max_tokens: number): Promise<string> {
  const text = await callFunction('zorvex-ai', { prompt, max_tokens }, 'text')
  if (!text) throw new Error('The AI gave no answer')
  return text
}
