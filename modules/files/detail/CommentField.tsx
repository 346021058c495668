import { AtSign } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { keepFocus } from '~/shared/writing/keepFocus'
import { CaretSuggestions } from '~/shared/writing/suggestions/CaretSuggestions'
import { usePeopleSuggestions } from '~/shared/writing/suggestions/usePeopleSuggestions'
import { MarkdownToolbar } from './MarkdownToolbar'
import { mentionChip, readMentions, renderMentions } from './mentions'

type Props = { value: string; onChange: (value: string) => void; onSend: () => void; isSending: boolean }

/** A comment in the writing: marks, and names of colleagues after "@". */
export function CommentField({ value, onChange, onSend, isSending }: Props) {
  const { t } = useTranslation('files')
  const field = useRef<HTMLDivElement>(null)
  const [element, setElement] = useState<HTMLDivElement | null>(null)
  const people = usePeopleSuggestions()
  useEffect(() => {
    // What is typed stands there already; only a text from elsewhere is drawn.
    if (field.current && readMentions(field.current).trimEnd() !== value.trimEnd()) renderMentions(field.current, value)
  }, [value])
  const read = () => field.current && onChange(readMentions(field.current))

  const mention = (id: string, name: string, length: number) => {
    const selection = getSelection()
    const node = selection?.anchorNode
    if (!selection || !(node instanceof Text)) return
    const range = document.createRange()
    range.setStart(node, Math.max(0, selection.anchorOffset - length))
    range.setEnd(node, selection.anchorOffset)
    range.deleteContents()
    const space = document.createTextNode('\u00A0')
    range.insertNode(space)
    range.insertNode(mentionChip(name, id))
    selection.collapse(space, 1)
    read()
  }
  return (
    <div className="rounded-md border border-input bg-card focus-within:border-primary focus-within:ring-2 focus-within:ring-primary/20">
      <div
        ref={(next) => {
          field.current = next
          setElement(next)
        }}
        // A plain field knows no chips.
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role
        role="textbox"
        tabIndex={0}
        contentEditable
        suppressContentEditableWarning
        aria-multiline
        aria-label={t('writeComment', 'Write a comment')}
        data-placeholder={t('writeComment', 'Write a comment')}
        onInput={read}
        onPaste={(event) => {
          event.preventDefault()
          document.execCommand('insertText', false, event.clipboardData.getData('text/plain'))
        }}
        onKeyDown={(event) => {
          // The next one closes the file.
          if (event.key === 'Escape') event.currentTarget.blur()
          if (event.key !== 'Enter' || !(event.metaKey || event.ctrlKey)) return
          event.preventDefault()
          onSend()
        }}
        className="max-h-48 min-h-16 overflow-y-auto px-3 py-2 text-sm wrap-anywhere whitespace-pre-wrap outline-none empty:before:text-subtle-foreground empty:before:content-[attr(data-placeholder)] pointer-coarse:text-lg"
      />
      <div className="flex items-center gap-0.5 p-1.5">
        <MarkdownToolbar value={value} onChange={onChange} field={field} />
        <IconButton
          {...keepFocus}
          icon={AtSign}
          size="sm"
          label={t('mention', 'Mention a colleague')}
          onClick={() => {
            field.current?.focus()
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
      <CaretSuggestions
        field={element}
        sources={[people]}
        onChoose={(option, _, length) => mention(option.value, option.label, length)}
      />
    </div>
  )
}
