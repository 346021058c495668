import { SendHorizontal } from 'lucide-react'
import { useState, type KeyboardEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useCommentDraft } from '~/shared/writing/comments/useCommentDraft'

export type CommentFormProps = {
  /** Of the field: "Comment on this screen". */
  label: string
  /** Names what is said something about: what somebody types is kept under it until it is sent. */
  draftOf: string
  /** A guest who has not said a name yet is asked for one. */
  asksName: boolean
  /** Rejects when the words could not be sent; they stay in the field then. */
  onSend: (content: string, name: string) => Promise<unknown>
}

/** No form of its own, as it may stand in the one of a dialog. */
export function CommentForm({ label, draftOf, asksName, onSend }: CommentFormProps) {
  const { t } = useTranslation('sharing')
  const [content, setContent, forget] = useCommentDraft(draftOf)
  const [name, setName] = useState('')
  const [state, setState] = useState<'idle' | 'sending' | 'failed'>('idle')

  const send = async () => {
    const sent = content.trim()
    if (!sent || state === 'sending') return
    setState('sending')
    try {
      await onSend(sent, name.trim())
      forget(sent)
      setState('idle')
    } catch {
      setState('failed')
    }
  }
  const sendByKeys = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
    event.preventDefault()
    void send()
  }

  const sendButton = (
    <IconButton
      icon={SendHorizontal}
      onClick={() => void send()}
      variant="primary"
      label={t('comments.send', 'Send comment')}
      loading={state === 'sending'}
      disabled={!content.trim()}
    />
  )
  return (
    <div className="grid gap-2">
      <div className="flex items-end gap-1.5">
        <div className="min-w-0 flex-1">
          <Textarea
            label={label}
            hideLabel
            placeholder={label}
            rows={1}
            maxLength={5000}
            value={content}
            onChange={setContent}
            onKeyDown={sendByKeys}
            problem={state === 'failed' ? t('comments.notSent', 'The comment was not sent. Try again') : undefined}
          />
        </div>
        {!asksName && sendButton}
      </div>
      {asksName && (
        <div className="flex items-end gap-1.5">
          <div className="min-w-0 flex-1">
            <TextField
              label={t('comments.yourName', 'Your name')}
              hideLabel
              placeholder={t('comments.yourName', 'Your name')}
              autoComplete="name"
              maxLength={80}
              value={name}
              onChange={setName}
            />
          </div>
          {sendButton}
        </div>
      )}
    </div>
  )
}
