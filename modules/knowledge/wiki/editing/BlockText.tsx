import { useCallback, useLayoutEffect, useRef } from 'react'
import { classes } from '~/shared/ui/classes'
import type { Block } from '~/modules/knowledge/wiki/page/blocks'
import { textOf, typeOf } from '~/modules/knowledge/wiki/page/blocks'
import { chosenIn, setCaretOffset } from '~/modules/knowledge/wiki/text/caret'
import { drawText, isShown, readText } from '~/modules/knowledge/wiki/text/drawText'
import { changeBetween } from '~/modules/knowledge/wiki/text/formattedText'

type Props = {
  block: Block
  tag: 'p' | 'h2' | 'h3' | 'h4' | 'blockquote' | 'pre'
  look: string
  /** The level of a heading. */
  rank?: number
  isEditable: boolean
  /** What kind of text it is, for screen readers, where the hint does not say it. */
  label?: string
  /** Shown in an empty line: always, or only while somebody writes there. */
  hint?: string
  isHintLasting?: boolean
}

/** Fields in which a sign is just being put together, as with Japanese: the browser must not be disturbed. */
const composing = new WeakSet<Element>()

/** The text of a block. The browser writes into it; it is drawn anew only where something else changed it. */
export function BlockText({ block, tag: Tag, look, rank, isEditable, label, hint, isHintLasting = false }: Props) {
  const field = useRef<HTMLElement>(null)
  const { text, marks } = textOf(block)
  const isCode = typeOf(block) === 'code'
  const hold = useCallback((element: HTMLElement | null) => void (field.current = element), [])
  useLayoutEffect(() => {
    const element = field.current
    if (!element) return undefined
    const draw = () => {
      const shown = isCode ? { text } : { text, marks }
      if (composing.has(element) || isShown(element, shown)) return
      const chosen = document.activeElement === element ? chosenIn(element) : undefined
      const { from, to, inserted } = changeBetween(readText(element), text)
      drawText(element, shown)
      // The caret stays at its letter, whoever wrote before it.
      const carry = (at: number) =>
        at <= from ? at : at >= to ? at + inserted.length - (to - from) : Math.min(at, from + inserted.length)
      if (chosen) setCaretOffset(element, carry(chosen.from), carry(chosen.to))
    }
    draw()
    const begin = () => void composing.add(element)
    const end = () => {
      composing.delete(element)
      draw()
    }
    element.addEventListener('compositionstart', begin)
    element.addEventListener('compositionend', end)
    return () => {
      element.removeEventListener('compositionstart', begin)
      element.removeEventListener('compositionend', end)
    }
  }, [text, marks, isCode, Tag])
  const words = classes(
    'min-w-0 flex-1 [text-align:-webkit-match-parent] [text-align:match-parent] wrap-anywhere whitespace-pre-wrap outline-none [unicode-bidi:plaintext]',
    look,
  )
  if (!isEditable) return <Tag ref={hold} aria-level={rank} data-text={block.id} className={words} />
  const editor = (
    <div
      ref={hold}
      data-text={block.id}
      // A text with formats is no plain field.
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role
      role="textbox"
      tabIndex={0}
      aria-multiline
      aria-label={label ?? hint}
      contentEditable
      suppressContentEditableWarning
      spellCheck={!isCode}
      data-hint={text === '' ? hint : undefined}
      className={classes(
        words,
        'data-hint:before:pointer-events-none data-hint:before:float-left data-hint:before:h-0 data-hint:before:text-subtle-foreground data-hint:before:content-[attr(data-hint)]',
        !isHintLasting && 'not-focus:data-hint:before:hidden',
      )}
    />
  )
  return Tag.startsWith('h') ? (
    <Tag aria-level={rank} className="min-w-0 flex-1">
      {editor}
    </Tag>
  ) : (
    editor
  )
}
