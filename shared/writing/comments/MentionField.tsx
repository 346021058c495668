import { useEffect, useRef, useState, type RefObject } from 'react'
import { classes } from '~/shared/ui/classes'
import { CaretSuggestions } from '~/shared/writing/suggestions/CaretSuggestions'
import { usePeopleSuggestions } from '~/shared/writing/suggestions/usePeopleSuggestions'
import { mentionChip, readMentions, renderMentions } from './mentions'

type Props = {
  label: string
  value: string
  onChange: (value: string) => void
  onSend: () => void
  /** In one line Enter sends, and Shift with Enter begins the next one; else it takes Ctrl or Cmd with Enter. */
  isLine?: boolean
  /** For buttons that write into it. */
  field?: RefObject<HTMLDivElement | null>
}

/** A plain text in which colleagues are named after "@". */
export function MentionField({ label, value, onChange, onSend, isLine = false, field: given }: Props) {
  const own = useRef<HTMLDivElement>(null)
  const field = given ?? own
  const [element, setElement] = useState<HTMLDivElement | null>(null)
  const people = usePeopleSuggestions()
  useEffect(() => {
    // What is typed stands there already; only a text from elsewhere is drawn.
    const { current: element } = field
    if (!element || readMentions(element).trimEnd() === value.trimEnd()) return
    renderMentions(element, value)
    // Whoever is typing goes on at its end.
    const selection = document.activeElement === element && getSelection()
    if (!selection) return
    selection.selectAllChildren(element)
    selection.collapseToEnd()
  }, [field, value])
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
    <>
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
        aria-label={label}
        data-placeholder={label}
        onInput={read}
        onPaste={(event) => {
          event.preventDefault()
          document.execCommand('insertText', false, event.clipboardData.getData('text/plain'))
        }}
        onKeyDown={(event) => {
          // The next one closes what the field lies in.
          if (event.key === 'Escape') event.currentTarget.blur()
          const isMeant = event.metaKey || event.ctrlKey || (isLine && !event.shiftKey)
          if (event.key !== 'Enter' || !isMeant || event.defaultPrevented || event.nativeEvent.isComposing) return
          event.preventDefault()
          onSend()
        }}
        className={classes(
          'max-h-48 overflow-y-auto px-3 text-sm wrap-anywhere whitespace-pre-wrap outline-none empty:before:text-subtle-foreground empty:before:content-[attr(data-placeholder)] pointer-coarse:text-lg',
          isLine ? 'py-1.5' : 'min-h-16 py-2',
        )}
      />
      <CaretSuggestions
        field={element}
        sources={[people]}
        onChoose={(option, _, length) => mention(option.value, option.label, length)}
      />
    </>
  )
}
