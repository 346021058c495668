import type { Message } from '~/modules/mail/services/conversation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { senderOf } from './answers'

/** Who wrote a message: of what left a mailbox that several people share, who of them it was. */
export function useWriter() {
  const { t } = useTranslation('comms')
  const ownId = useUserId()
  const { members } = useWorkspaceMembers()
  return (message: Message): { name: string; face: string; url?: string | null } => {
    const id = message.is_outbound ? message.created_by : null
    const colleague = id ? members.find(({ user_id }) => user_id === id) : undefined
    const face = colleague?.display_name || senderOf(message)
    return { name: id === ownId ? t('byYou', 'You') : face, face: face || '?', url: colleague?.avatar_url }
  }
}
