/*
 * Joins a field for writing with a formatting toolbar, a button for mentions and one for sending.
 * It keeps no text of its own: value and onChange belong to the parent and go to field and toolbar
 * alike, and a ref to the field lets the buttons work on it.
 */
import { AtSign } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { MentionField } from '~/shared/writing/comments/MentionField'
import { keepFocus } from '~/shared/writing/keepFocus'
import { MarkdownToolbar } from './MarkdownToolbar'

type Props = { value: string; onChange: (value: string) => void; onSend: () => void; isSending: boolean }

/** A comment in the writing: marks, and names of colleagues after "@". */
export function CommentField({ value, onChange, onSend, isSending }: Props) {
  const { t } = useTranslation('files')
  const field = useRef<HTMLDivElement>(null)
  // onSend goes to the field as well as to the button, and `disabled` holds back just the button.
  // The parent therefore has to turn away blank text itself.
  return (
    <div className="rounded-md border border-input bg-card focus-within:border-primary focus-within:ring-2 focus-within:ring-primary/20">
      <MentionField
        field={field}
        label={t('writeComment', 'Write a comment')}
        value={value}
        onChange={onChange}
        onSend={onSend}
      />
      <div className="flex items-center gap-0.5 p-1.5">
        <MarkdownToolbar value={value} onChange={onChange} field={field} />
        <IconButton
          {...keepFocus}
          icon={AtSign}
          size="sm"
          label={t('mention', 'Mention a colleague')}
          onClick={() => {
            // insertText writes at the caret of whatever has the focus, so the field must be
            // focused first.
            field.current?.focus()
            // A space goes first unless the text is empty or ends in white space: "Hi" gets " @",
            // while "Hi " gets "@". Inserted this way, the sign counts as input by the person, so
            // the field hears of it as of typing.
            document.execCommand('insertText', false, value && !/\s$/.test(value) ? ' @' : '@')
          }}
        />
        <span className="flex-1" />
        <Button
          {...keepFocus}
          variant="primary"
          size="sm"
          loading={isSending}
          disabled={!value.trim()}
          onClick={onSend}
        >
          {t('comment', 'Comment')}
        </Button>
      </div>
    </div>
  )
}
