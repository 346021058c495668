import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ownMailboxesQuery } from '~/shared/signatures/signaturesData'
import { conversationQuery } from './conversation'

/** The message that the reader shows, with its conversation and what the person may do in its mailbox. */
export function useOpenMail(messageId: string) {
  const { data: conversation } = useQuery(conversationQuery(messageId))
  const { data: mailboxes } = useQuery(ownMailboxesQuery(useWorkspaceId()))
  return {
    conversation: conversation ?? undefined,
    mailbox: mailboxes?.find(({ id }) => id === conversation?.mailbox_id),
  }
}
