import { type KeyboardEvent, useEffect, useLayoutEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { EditorState } from '~/modules/canvas/editor/editorState'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { withCellText } from '~/shared/drawing/elements/table/lines'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { text } from '~/packages/core/text'

type Props = { view: StageView; element: CanvasElement; cell: NonNullable<EditorState['cell']> }

/** Browsers end a text with an empty line, so that the caret can stand there. */
const wordsOf = (node: HTMLElement) => node.innerText.replace(/\n$/, '')

/** A cell of a table, written where it stands. */
export function CellEditing({ view, element, cell }: Props) {
  const { t } = useTranslation('editor')
  const { design } = view
  const { row, column } = cell
  const field = useRef<HTMLDivElement>(null)
  const written = useRef<string>(undefined)
  const cells = element.tableConfig?.cells ?? []
  const words = cells[row]?.[column]?.text ?? ''

  // It also changes in the properties, or by a colleague.
  useLayoutEffect(() => {
    if (field.current && words !== written.current) field.current.textContent = words
    written.current = words
  }, [words])
  useEffect(() => {
    const node = field.current
    if (!node) return undefined
    node.focus({ preventScroll: true })
    getSelection()?.selectAllChildren(node)
    return design.onCommit((isSaving) => !isSaving && design.update({ cell: undefined }))
  }, [design])

  function write(node: HTMLElement): void {
    const { pageId } = design.state.get()
    written.current = wordsOf(node)
    const change = (make: (now: CanvasElement) => Partial<CanvasElement>) =>
      design.runLive(updateElements(design.store, pageId, [element.id], make, text('editor:history.write', 'Typing')))
    change(({ tableConfig = { cells } }) => ({
      tableConfig: { ...tableConfig, cells: withCellText(tableConfig.cells, row, column, written.current ?? '') },
    }))
    // The frame goes around all rows.
    const height = node.closest('table')?.offsetHeight ?? 0
    if (height > (element.height ?? 0) + 1 && design.may(element.id, 'resize')) change(() => ({ height }))
  }

  /** Tab goes from cell to cell, line by line. */
  function goOn(by: number): void {
    const columns = cells[row]?.length ?? 1
    const next = row * columns + column + by
    if (next < 0 || next >= cells.length * columns) return
    design.settle()
    design.update({ cell: { ...cell, row: Math.floor(next / columns), column: next % columns } })
  }

  function press(event: KeyboardEvent): void {
    if (event.nativeEvent.isComposing) return
    if (event.key === 'Escape') design.commitInteraction()
    if (event.key === 'Tab') goOn(event.shiftKey ? -1 : 1)
    if (event.key === 'Tab' || event.key === 'Escape') event.preventDefault()
    // What belongs to the window, such as finding and saving, still gets there.
    if (!(event.metaKey || event.ctrlKey) || /^[zyaxcv]$/i.test(event.key) || event.key.startsWith('Arrow'))
      event.stopPropagation()
  }

  return (
    <div
      ref={field}
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a field of its own would not look like the cell
      role="textbox"
      tabIndex={0}
      aria-multiline="true"
      aria-label={t('cells.cell', 'Row {{row}}, column {{column}}', { row: row + 1, column: column + 1 })}
      contentEditable="plaintext-only"
      suppressContentEditableWarning
      onInput={(event) => write(event.currentTarget)}
      onKeyDown={press}
      // Another window may be looked at meanwhile.
      onBlur={({ currentTarget }) => document.activeElement !== currentTarget && design.commitInteraction()}
      className="min-h-[1em] cursor-text whitespace-pre-wrap outline-none select-text"
    />
  )
}
