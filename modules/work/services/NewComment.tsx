import { useMutation } from '@tanstack/react-query'
import { Paperclip, Send } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { Problem } from '~/shared/ui/Problem'
import { MentionField } from '~/shared/writing/comments/MentionField'
import { useCommentDraft } from '~/shared/writing/comments/useCommentDraft'
import { ChosenAttachments } from '~/shared/flow/tasks/Attachments'
import { useAttachments, type Attachment } from '~/shared/flow/tasks/useAttachments'

type Props = {
  /** Where its files are stored. */
  place: string
  /** The id stays until it is sent: after a lost answer it is still one comment. */
  onSend: (comment: { id: string; content: string; attachments: Attachment[] | null }) => Promise<unknown>
  /** Words alone. */
  withoutFiles?: boolean
}

/** One line that grows: names of colleagues after "@", and files. Enter sends. The browser keeps what is not sent yet. */
export function NewComment({ place, onSend, withoutFiles }: Props) {
  const { t } = useTranslation('work')
  const [text, setText, reset] = useCommentDraft(place)
  const [id, setId] = useState(() => crypto.randomUUID())
  const { files, problem, isUploading, attach, remove, clear } = useAttachments(place)
  const send = useMutation({
    mutationFn: (content: string) => onSend({ id, content, attachments: files.length > 0 ? files : null }),
    onSuccess: (_, content) => {
      setId(crypto.randomUUID())
      reset(content)
      clear()
    },
    meta: { failureTitle: t('notSent', 'The comment could not be sent') },
  })
  const canSend = (text.trim() !== '' || files.length > 0) && !send.isPending && !isUploading
  const submit = () => canSend && send.mutate(text.trim())
  return (
    <div className="grid w-full gap-1">
      <ChosenAttachments files={files} onRemove={remove} />
      {problem && <Problem size="sm">{problem}</Problem>}
      <div className="flex items-end gap-1">
        <div
          data-escapes
          className="min-w-0 flex-1 rounded-md border border-input bg-card focus-within:border-primary focus-within:ring-2 focus-within:ring-primary/20"
        >
          <MentionField
            isLine
            label={t('writeComment', 'Write a comment')}
            value={text}
            onChange={setText}
            onSend={submit}
          />
        </div>
        {!withoutFiles && (
          <IconButton icon={Paperclip} label={t('attach', 'Attach a file')} loading={isUploading} onClick={attach} />
        )}
        <IconButton
          icon={Send}
          label={t('send', 'Send')}
          loading={send.isPending}
          disabled={!canSend}
          onClick={submit}
        />
      </div>
    </div>
  )
}
