/*
 * Reads the notes out of the loaded conversation and offers the mutations that add and delete one.
 * Notes have no query of their own, so both mutations invalidate the conversation once they
 * settle, after a failure too. Adding a note also notifies the people it mentions.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { addressOfMail } from '~/shared/mail/addressOfMail'
import { conversationQuery } from '~/modules/mail/services/conversation'
import { useOpenMail } from '~/modules/mail/services/useOpenMail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { notifyEntityMentions } from '~/shared/flow/mentions/notifyEntityMentions'
import { deleteRow } from '~/shared/records/changeRow'
import { mentionedIn } from '~/shared/writing/comments/mentions'

/** What colleagues say to each other about a conversation, the oldest first. */
export function useInternalNotes(messageId: string) {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const { conversation } = useOpenMail(messageId)
  const refresh = () => queryClient.invalidateQueries(conversationQuery(messageId))
  const addNote = useMutation({
    mutationFn: async ({ id, body }: { id: string; body: string }) => {
      // A note is filed under a thread, so none can be added before the conversation has loaded or
      // where it has no thread. Throwing ends the mutation before anything is stored.
      if (!conversation?.thread_id) throw new Error('Missing context')
      if (!getOmnarSession()) throw new Error('Not authenticated')
      const { workspace_id, mailbox_id, thread_id, subject } = conversation
      const people = mentionedIn(body)
      const mentions = people.length > 0 ? people.map(({ userId }) => userId) : null
      const note = { id, workspace_id, mailbox_id, thread_id, message_id: messageId, body, mentions }
      // The caller supplies the id, so sending the same note again after a lost answer updates its
      // row instead of adding a second. Without throwOnError a failed write would come back as a
      // value, and the notification below would go out for a note that was not stored.
      await backendClient.from('mail_internal_notes').upsert(note).throwOnError()
      // Nobody waits for that.
      void notifyEntityMentions({
        workspaceId: workspace_id,
        entityType: 'mail',
        entityId: messageId,
        entityLabel: t('together.aMail', 'email'),
        entityName: subject,
        commentId: id,
        commentHtml: body,
        mentions: people,
        targetUrl: `${addressOfMail(mailbox_id, messageId)}&comment=${id}`,
      })
    },
    onSettled: refresh,
    meta: { failureTitle: t('together.notNoted', 'Failed to add note') },
  })
  const removeNote = useMutation({
    mutationFn: (id: string) => deleteRow('mail_internal_notes', id),
    onSettled: refresh,
    meta: { failureTitle: t('together.noteNotDeleted', 'The note could not be deleted') },
  })
  const notes = conversation?.mail_threads?.mail_internal_notes ?? []
  // The list comes from the query cache, so it is sorted as a copy.
  return { notes: notes.toSorted((a, b) => a.created_at.localeCompare(b.created_at)), addNote, removeNote }
}
