import type { Message } from '~/modules/mail/services/conversation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { senderOf } from './answers'

/** Who wrote a message: of what left a mailbox that several people share, who of them it was. */
export function useWriterName() {
  const { t } = useTranslation('comms')
  const ownId = useUserId()
  const { members } = useWorkspaceMembers()
  return (message: Message): string => {
    if (!message.is_outbound || !message.created_by) return senderOf(message)
    if (message.created_by === ownId) return t('byYou', 'You')
    return members.find(({ user_id }) => user_id === message.created_by)?.display_name || senderOf(message)
  }
}
