/*
 * Makes a text editable in place, outside React's control: an effect fills the field once, and the
 * browser owns its content from then on. The element in the store stays as it was until the design
 * signals a commit, which Escape triggers too. Only then is the field read back and turned into
 * one change, or into a removal if a text element was left empty.
 */
import { useEffect, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { removeElements, updateElements } from '~/modules/create/canvas/commands/changeElements'
import type { CanvasElement } from '~/modules/create/canvas/document/element'
import type { OpenDesign } from '~/modules/create/canvas/editor/openDesign'
import { hasMarkup } from '~/modules/create/canvas/elements/text/textLines'
import { textBoxStyle } from '~/modules/create/canvas/elements/text/TextDrawing'
import { escapeMarkup } from '~/modules/create/canvas/paint/markup'
import { text as label } from '~/packages/core/text'
import { cleanHtml } from '~/shared/markup/cleanMarkup'
import { fittedHeight } from './fittedHeight'
import { readText } from './readText'

type Props = { design: OpenDesign; element: CanvasElement }

function chooseAll(node: HTMLElement): void {
  const range = document.createRange()
  range.selectNodeContents(node)
  getSelection()?.removeAllRanges()
  getSelection()?.addRange(range)
}

/** The text itself, written where it stands. What was written is one change, made when the writing ends. */
export function TextEditing({ design, element }: Props) {
  const { t } = useTranslation('editor')
  const field = useRef<HTMLDivElement>(null)
  // Keeps the element of the first render, so the effect needn't depend on it. Filling the field
  // again on later renders would throw away typed text and the caret.
  const start = useRef(element)

  useEffect(() => {
    const node = field.current
    const { id, richText, text = '' } = start.current
    const { pageId } = design.state.get()
    if (!node) return undefined
    node.innerHTML = hasMarkup(richText) ? cleanHtml(richText) : escapeMarkup(text)
    // Read back from the node, because the browser may write markup differently from the string it
    // was given.
    const before = node.innerHTML
    node.focus({ preventScroll: true })
    chooseAll(node)
    const finish = () => {
      const now = design.store.find(id)
      // Nothing is written if another element is being edited by now or this one has been deleted.
      if (design.state.get().editingId !== id || !now) return
      const written = readText(node, now)
      const height = fittedHeight(now, node.parentElement ?? undefined)
      const isSame = node.innerHTML === before
      // Clearing this first makes a repeated call stop at the check above.
      design.update({ editingId: undefined })
      // Applies even when nothing was typed. Other types, such as a shape with a label, stay and
      // merely lose their text.
      if (!written.text?.trim() && now.type === 'text') design.run(removeElements(design.store, pageId, [id]))
      else if (!isSame) {
        const patch = { ...written, ...(height !== undefined && { height }) }
        design.run(updateElements(design.store, pageId, [id], patch, label('editor:history.write', 'Typing')))
      }
    }
    // React runs what this returns as the effect's cleanup.
    return design.onCommit(finish)
  }, [design])

  return (
    <div
      ref={field}
      data-rich-text-root
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a plain field has one look for all of its text
      role="textbox"
      tabIndex={0}
      aria-multiline="true"
      aria-label={t('text.writing', 'Text')}
      contentEditable
      suppressContentEditableWarning
      onKeyDown={(event) => {
        // No key gets further out, or ⌫ while typing could be taken for a shortcut.
        if (event.key === 'Escape') design.commitInteraction()
        event.stopPropagation()
      }}
      onPaste={(event) => {
        event.preventDefault()
        document.execCommand('insertText', false, event.clipboardData.getData('text/plain'))
      }}
      className="cursor-text outline-none select-text"
      style={{ ...textBoxStyle(element), minHeight: '1em' }}
    />
  )
}
