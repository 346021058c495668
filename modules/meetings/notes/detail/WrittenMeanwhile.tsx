/*
 * Shows the chat of the meeting that belongs to a recording, fetched by a query of its own apart
 * from the recording. Each message has its sender, its time in the language of the reader, its
 * text with links made clickable, and its attachments. A message may consist of attachments alone,
 * and then no text is drawn.
 */
import { useQuery } from '@tanstack/react-query'
import type { MeetingRecording } from '~/modules/meetings/notes/recordings'
import { writtenMeanwhileQuery } from '~/modules/meetings/notes/recordingsData'
import { ChatAttachmentPreview } from '~/modules/meetings/services/chat/ChatAttachmentPreview'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { linkifyText } from '~/shared/markup/linkifyText'

/** What people in the meeting wrote to each other while they talked. */
export function WrittenMeanwhile({ recording }: { recording: MeetingRecording }) {
  const { t, i18n } = useTranslation('notes')
  // While the query is loading or after a first load that failed there is no data, and the empty
  // list stands in for it.
  const { data: messages = [] } = useQuery(writtenMeanwhileQuery(recording))
  // Leaves out the heading too, so a meeting without chat shows no empty section.
  if (messages.length === 0) return null
  const heading = t('meetingChat', 'Meeting chat')
  return (
    <section aria-label={heading}>
      <h2 className="heading text-lg">{heading}</h2>
      <ol className="mt-2 grid grid-cols-1 gap-3">
        {messages.map(({ id, senderName, content, attachments, createdAt }) => (
          <li key={id} className="grid grid-cols-1 gap-1">
            <span className="flex gap-2 text-xs text-muted-foreground">
              <span className="truncate font-medium">{senderName}</span>
              <time dateTime={createdAt} className="tnum shrink-0 text-subtle-foreground">
                {new Date(createdAt).toLocaleTimeString(i18n.language, { timeStyle: 'short' })}
              </time>
            </span>
            {content && (
              <span dir="auto" className="text-base wrap-anywhere whitespace-pre-wrap">
                {linkifyText(content, id)}
              </span>
            )}
            {attachments.map((attachment) => (
              <ChatAttachmentPreview key={attachment.url} attachment={attachment} />
            ))}
          </li>
        ))}
      </ol>
    </section>
  )
}
