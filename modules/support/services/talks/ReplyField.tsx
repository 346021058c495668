import { SendHorizontal } from 'lucide-react'
import { useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Textarea } from '~/shared/ui/Textarea'
import { useTextDraft } from '~/shared/writing/comments/useCommentDraft'

type Props = {
  talkId: string
  /** "Write to the visitor" */
  hint: string
  maxLength?: number
  /** Tells of its failures itself. */
  onSend: (text: string) => Promise<unknown>
}

/** Where a colleague answers a customer. What was typed stays until it has arrived. */
export function ReplyField({ talkId, hint, maxLength = 4000, onSend }: Props) {
  const { t } = useTranslation('bots')
  const [draft, setDraft, forget] = useTextDraft(`zorvex:chat-reply:${useUserId()}:${talkId}`)
  const [isSending, setSending] = useState(false)
  const send = async () => {
    const text = draft.trim()
    if (!text || isSending) return
    setSending(true)
    await onSend(text).then(
      () => forget(text),
      () => undefined,
    )
    setSending(false)
  }
  return (
    <form
      className="flex w-full items-end gap-2"
      onSubmit={(event) => {
        event.preventDefault()
        void send()
      }}
    >
      <div className="min-w-0 flex-1">
        <Textarea
          hideLabel
          rows={2}
          label={t('reply', 'Reply')}
          placeholder={hint}
          maxLength={maxLength}
          value={draft}
          onChange={setDraft}
          onKeyDown={(event) => {
            if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
            event.preventDefault()
            void send()
          }}
        />
      </div>
      <Button type="submit" variant="primary" icon={SendHorizontal} loading={isSending} disabled={!draft.trim()}>
        {t('send', 'Send')}
      </Button>
    </form>
  )
}
