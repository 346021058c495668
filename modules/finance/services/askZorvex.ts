import { backendClient } from '~/packages/db/backendClient'

/** What the AI says to a question. Without a provider, or without an answer, it throws. */
export async function askZorvex(prompt: string, max_tokens: number): Promise<string> {
  const { data, error } = await backendClient.functions.invoke<{ text?: string }>('zorvex-ai', {
    body: { prompt, max_tokens },
  })
  if (error) throw error
  if (!data?.text) throw new Error('The AI gave no answer')
  return data.text
}
