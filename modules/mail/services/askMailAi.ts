import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import { refusal } from '~/packages/db/backendError'
import { omnarFetch } from '~/packages/db/omnarFetch'

type Fields = { action: string; [field: string]: unknown }
type Answer = { subject?: string; body?: string; text?: string; description?: string }

/** Has `mail-ai` do something with words. What it refuses is thrown, in its own words where it has any. */
export async function askMailAi(workspaceId: string, fields: Fields, signal?: AbortSignal): Promise<Answer> {
  const response = await omnarFetch('mail-ai', { body: { ...fields, workspace_id: workspaceId }, signal })
  const answer: Answer & { error?: string; message?: string } = await response.json().catch(() => ({}))
  const problem = answer.error ?? (response.ok ? undefined : (answer.message ?? 'AI request failed'))
  if (problem) throw refusal(await translateRefusal(problem))
  return answer
}
