import { AtSign, SendHorizontal } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Problem } from '~/shared/ui/Problem'
import { fieldEdge } from '~/shared/ui/fieldBox'
import { IconButton } from '~/shared/ui/IconButton'
import { MentionField } from '~/shared/writing/comments/MentionField'
import { useCommentDraft } from '~/shared/writing/comments/useCommentDraft'
import { keepFocus } from '~/shared/writing/keepFocus'
import type { CommentFormProps } from './CommentForm'

type Props = Pick<CommentFormProps, 'label' | 'draftOf' | 'onSend'>

/** A comment among colleagues, who are named after "@". */
export function MentionForm({ label, draftOf, onSend }: Props) {
  const { t } = useTranslation('sharing')
  const field = useRef<HTMLDivElement>(null)
  const [content, setContent, forget] = useCommentDraft(draftOf)
  const [state, setState] = useState<'idle' | 'sending' | 'failed'>('idle')
  const send = async () => {
    const sent = content.trim()
    if (!sent || state === 'sending') return
    setState('sending')
    try {
      await onSend(sent, '')
      forget(sent)
      setState('idle')
    } catch {
      setState('failed')
    }
  }
  return (
    <div className="grid gap-1">
      <div data-escapes className={fieldEdge()}>
        <MentionField
          isLine
          field={field}
          label={label}
          value={content}
          onChange={setContent}
          onSend={() => void send()}
        />
        <div className="flex items-center justify-between p-1">
          <IconButton
            {...keepFocus}
            icon={AtSign}
            size="sm"
            label={t('comments.mention', 'Mention a colleague')}
            onClick={() => {
              field.current?.focus()
              document.execCommand('insertText', false, content && !/\s$/.test(content) ? ' @' : '@')
            }}
          />
          <IconButton
            {...keepFocus}
            icon={SendHorizontal}
            size="sm"
            variant="primary"
            label={t('comments.send', 'Send comment')}
            loading={state === 'sending'}
            disabled={!content.trim()}
            onClick={() => void send()}
          />
        </div>
      </div>
      {state === 'failed' && (
        <Problem size="sm">{t('comments.notSent', 'The comment was not sent. Try again')}</Problem>
      )}
    </div>
  )
}
