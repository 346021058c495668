import { useEffect, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { removeElements, updateElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasElement } from '~/modules/create/services/page/element'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { hasMarkup } from '~/modules/create/services/elements/text/textLines'
import { textBoxStyle } from '~/modules/create/services/elements/text/TextDrawing'
import { escapeMarkup } from '~/modules/create/services/paint/markup'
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

/** The text itself, written where it stands. Each letter is in the design at once, all of them are one step of undo. */
export function TextEditing({ design, element }: Props) {
  const { t } = useTranslation('editor')
  const field = useRef<HTMLDivElement>(null)
  const start = useRef(element)

  useEffect(() => {
    const node = field.current
    const { id, richText, text = '' } = start.current
    const { pageId } = design.state.get()
    if (!node) return undefined
    node.innerHTML = hasMarkup(richText) ? cleanHtml(richText) : escapeMarkup(text)
    node.focus({ preventScroll: true })
    chooseAll(node)
    const finish = (isSaving: boolean) => {
      // All letters are in the design already, and more may follow.
      if (isSaving) return
      const now = design.store.find(id)
      if (design.state.get().editingId !== id || !now) return
      design.update({ editingId: undefined })
      const isEmpty = !node.textContent?.trim() && now.type === 'text'
      if (isEmpty) design.runLive(removeElements(design.store, pageId, [id]))
    }
    return design.onCommit(finish)
  }, [design])

  const write = (node: HTMLElement) => {
    const height = fittedHeight(element, node.parentElement ?? undefined)
    const patch = { ...readText(node, element), ...(height !== undefined && { height }) }
    const { pageId } = design.state.get()
    const words = label('editor:history.write', 'Typing')
    design.runLive(updateElements(design.store, pageId, [element.id], patch, words))
  }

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
      onInput={(event) => write(event.currentTarget)}
      onKeyDown={(event) => {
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
