/*
 * Builds a side card in which colleagues write notes on a shared mail and see who has read it.
 * NotesCard decides whether there is a card at all, NewNote holds the draft and sends it, and
 * Readers works out its names from the read receipts. The parts get ids rather than data and read
 * the same conversation through hooks. Notes are only counted here, not listed.
 */
import { Send } from 'lucide-react'
import { useState } from 'react'
import { messagesOf } from '~/modules/mail/services/conversation'
import { useOpenMail } from '~/modules/mail/services/useOpenMail'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PartProps } from '~/shared/nav/feature'
import { Person } from '~/shared/people/Person'
import { SideCard } from '~/shared/records/SideCard'
import { IconButton } from '~/shared/ui/IconButton'
import { MentionField } from '~/shared/writing/comments/MentionField'
import { useCommentDraft } from '~/shared/writing/comments/useCommentDraft'
import { useInternalNotes } from './useInternalNotes'

/** Where colleagues leave a note for each other, and see who has read the conversation. */
export function NotesCard({ recordId: messageId }: PartProps) {
  const { t } = useTranslation('comms')
  const { conversation, mailbox } = useOpenMail(messageId)
  const { notes } = useInternalNotes(messageId)
  // Notes belong to a thread, and the card is meant for mailboxes marked is_together. It therefore
  // stays away while either is still loading, and for mail without a thread.
  if (!conversation?.thread_id || !mailbox?.is_together) return null
  return (
    <SideCard title={t('together.notes', 'Notes')} count={notes.length || undefined}>
      <NewNote messageId={messageId} threadId={conversation.thread_id} />
      <Readers messageId={messageId} />
    </SideCard>
  )
}

function NewNote({ messageId, threadId }: { messageId: string; threadId: string }) {
  const { t } = useTranslation('comms')
  // The draft is keyed by thread and not by message, so another message of the same thread uses
  // the same draft.
  const [text, setText, forget] = useCommentDraft(`mail-note:${threadId}`)
  // It stays until the note is stored: after a lost answer it is still one.
  const [id, setId] = useState(() => crypto.randomUUID())
  const { addNote } = useInternalNotes(messageId)
  const body = text.trim()
  const send = () => {
    // The field can call this as well as the button, so the button's disabled state is not enough.
    // A second call while the first is under way would store the same id again and notify the
    // mentioned people twice.
    if (!body || addNote.isPending) return
    const sent = () => {
      // Notes are upserted by id, so the next one needs a fresh id or it would overwrite the note
      // just stored. This runs on success only; after a failure the id and the text stay for
      // another try.
      setId(crypto.randomUUID())
      forget(body)
    }
    // Also where the next mail is open by then. The mutation tells of a failure.
    addNote.mutateAsync({ id, body }).then(sent, () => undefined)
  }
  return (
    <div data-escapes className="mt-2 rounded-md bg-amber-soft text-amber-text">
      <MentionField
        isLine
        label={t('together.write', 'Note to colleagues')}
        value={text}
        onChange={setText}
        onSend={send}
      />
      <div className="flex items-center gap-2 ps-3 pe-1 pb-1 text-xs">
        <span className="min-w-0 flex-1">{t('together.hidden', 'Customers never see it. @ names a colleague.')}</span>
        <IconButton
          icon={Send}
          size="sm"
          label={t('together.add', 'Add note')}
          disabled={!body}
          loading={addNote.isPending}
          onClick={send}
        />
      </div>
    </div>
  )
}

/** The colleagues who have read the newest message, the latest of them first. */
function Readers({ messageId }: { messageId: string }) {
  const { t } = useTranslation('comms')
  const userId = useUserId()
  const { conversation } = useOpenMail(messageId)
  // Only the last message counts. A colleague who has read just the earlier ones is not listed.
  const newest = conversation && messagesOf(conversation).messages.at(-1)
  // The person's own receipt is left out. Times are compared as text with b before a, so a receipt
  // from 10:30 comes ahead of one from 10:05 on the same day.
  const readers = (newest?.mail_read_receipts ?? [])
    .filter(({ user_id }) => user_id !== userId)
    .toSorted((a, b) => b.read_at.localeCompare(a.read_at))
  if (readers.length === 0) return null
  return (
    <div className="mt-3 text-sm">
      <h3 className="text-xs text-muted-foreground">{t('together.readBy', 'Read by')}</h3>
      <ul className="mt-1 flex flex-wrap gap-x-3 gap-y-1">
        {readers.map(({ user_id }) => (
          <li key={user_id} className="min-w-0">
            <Person id={user_id} />
          </li>
        ))}
      </ul>
    </div>
  )
}
