/*
 * Turns whatever was thrown while working on an agent into one sentence for the person. Known
 * causes are tested first, and the rest falls back to a text for the operation.
 */
import type { Translate } from '~/packages/core/translations'

type Operation = 'create' | 'update' | 'delete'

/** What went wrong with an agent, in words for the person. */
export function voiceAgentErrorMessage(t: Translate, error: unknown, operation: Operation): string {
  // Anything that is neither an Error nor a string leaves no message, which leads to the
  // 'unexpected' texts below.
  const message = error instanceof Error ? error.message : typeof error === 'string' ? error : ''
  const words = message.toLowerCase()
  // `fetch` rejects with a TypeError when no connection is made. The order counts: 'Network access
  // forbidden' is told as a network error, not as a missing permission.
  if (error instanceof TypeError || /failed to fetch|network/.test(words))
    return t('comms:voiceAgents.networkError', 'Network error — please check your connection and try again')
  if (/403|permission|forbidden/.test(words))
    return t('comms:voiceAgents.permissionError', 'You don’t have permission to perform this action')
  // This text goes to the person unchanged, without the 'Failed to' frame around it.
  if (words.includes('already exists')) return message
  const said = {
    create: message
      ? t('comms:voiceAgents.failed.create', 'Failed to create agent: {{error}}', { error: message })
      : t('comms:voiceAgents.unexpected.create', 'An unexpected error occurred while creating the agent'),
    update: message
      ? t('comms:voiceAgents.failed.update', 'Failed to update agent: {{error}}', { error: message })
      : t('comms:voiceAgents.unexpected.update', 'An unexpected error occurred while updating the agent'),
    delete: message
      ? t('comms:voiceAgents.failed.delete', 'Failed to delete agent: {{error}}', { error: message })
      : t('comms:voiceAgents.unexpected.delete', 'An unexpected error occurred while deleting the agent'),
  }
  return said[operation]
}
