import { backendClient } from '~/packages/db/backendClient'
import { getOmnarSession } from '~/packages/db/sessionStore'

/**
 * Counts that a project was downloaded or printed, for the template from which it began as well: only the page knows of it, all
 * else is counted where it is stored. Nobody waits for it, and nobody hears of a failure.
 */
export async function trackStudioEvent(project: string, act: 'downloaded' | 'printed'): Promise<void> {
  if (!getOmnarSession()) return
  const { error } = await backendClient.rpc('note_project_act', { project, act })
  if (error) console.warn('[trackStudioEvent] Insert error:', error.message)
}
