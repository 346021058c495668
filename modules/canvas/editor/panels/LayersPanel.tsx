/*
 * Shows the elements of the current page as a tree that can be clicked, steered by keys and,
 * unless the design is read-only, used through a context menu. The selection lives in the design's
 * state and is shared with the rest of the editor, while open containers and the row being renamed
 * are kept here. From the page and the open containers come the rows, and a virtualizer draws just
 * those near the visible part. A new selection opens the containers around its first element,
 * which gives that element a row to scroll to.
 */
import { useVirtualizer } from '@tanstack/react-virtual'
import { Layers } from 'lucide-react'
import { type KeyboardEvent, type MouseEvent, useCallback, useEffect, useMemo, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { arrangeElements, containersOf } from '~/modules/canvas/commands/arrange'
import { type CanvasEditor, useCanvasEditor, useCurrentPage } from '~/modules/canvas/editor/CanvasEditorContext'
import { usePart } from '~/shared/editor/observable'
import { ContextMenu } from '~/shared/ui/ContextMenu'
import { EmptyState } from '~/shared/ui/EmptyState'
import { type LayerRow, layerRows } from './layerRows'
import { LayerRowView } from './layers/LayerRowView'
import { useLayerMenu } from './layers/useLayerMenu'

/**
 * In pixels, and taken as exact: rows are placed by this estimate and not measured afterwards, so
 * a row drawn taller would overlap the next. 100 rows give a tree 3200 high.
 */
const rowHeight = 32

/** With Shift all rows up to the clicked one, with ⌘ one more or less. */
function chosenBy(event: MouseEvent, id: string, rows: LayerRow[], before: string[]): string[] {
  // Checked before Shift, so ⌘ wins when both are held. A new id goes to the end, which leaves the
  // first one as the anchor for a later Shift click.
  if (event.metaKey || event.ctrlKey) return before.includes(id) ? before.filter((one) => one !== id) : [...before, id]
  const [first] = before
  const ids = rows.map(({ element }) => element.id)
  // Sorting lets the range run upwards too: with the anchor in row 5 and a click on row 2 it
  // becomes 2 to 5, four rows. An anchor without a row gives -1, which sorts to the front and
  // fails the test below, so just the clicked row is chosen.
  const [from, to] = [ids.indexOf(first ?? ''), ids.indexOf(id)].toSorted((one, other) => one - other)
  return event.shiftKey && from !== undefined && to !== undefined && from >= 0 ? ids.slice(from, to + 1) : [id]
}

/**
 * Here at is the row of the first selected element, or -1 when that has no row.
 */
type Keys = {
  editor: CanvasEditor
  rows: LayerRow[]
  at: number
  toggle: (id: string) => void
  rename: (id: string) => void
}

/** Whether a key meant the list: all others go on to the editor. */
function pressIn({ editor, rows, at, toggle, rename }: Keys, event: KeyboardEvent): boolean {
  const { design, selectElements, toggleVisibility } = editor
  // Undefined for other keys, so step also tells whether an arrow up or down was pressed.
  const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
  const row = rows[at]
  // Has to come before the plain arrows, which would otherwise take the key and move the
  // selection. It arranges all selected elements, and a move down the list means further back on
  // the page.
  if (step && event.altKey) {
    const { pageId, selectedIds } = design.state.get()
    design.run(arrangeElements(design.store, pageId, selectedIds, step === 1 ? 'backward' : 'forward'))
  } else if (step) {
    // Held within the list, so the ends don't wrap. From -1 both arrows lead to row 0: down gives
    // 0, and up gives -2, raised to 0.
    const next = rows[Math.min(rows.length - 1, Math.max(0, at + step))]
    if (next) selectElements([next.element.id], next.element.parentId)
  } else if (row?.isOpen === false && event.key === 'ArrowRight') toggle(row.element.id)
  else if (row?.isOpen && event.key === 'ArrowLeft') toggle(row.element.id)
  else if (row && !design.isReadOnly && (event.key === 'F2' || event.key === 'Enter')) rename(row.element.id)
  else if ((event.metaKey || event.ctrlKey) && event.shiftKey && event.key.toLowerCase() === 'h') {
    // Shift turns the key into a capital H, hence the lower case in the test.
    toggleVisibility(...design.state.get().selectedIds)
  } else return false
  return true
}

export function LayersPanel() {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design, selectElements } = editor
  const page = useCurrentPage()
  const selectedIds = usePart(design.state, (now) => now.selectedIds)
  const scroller = useRef<HTMLDivElement>(null)
  const [openIds, setOpenIds] = useState<ReadonlySet<string>>(new Set())
  const [renamedId, setRenamedId] = useState<string>()
  const [lastChosen, setLastChosen] = useState<string>()
  const [first] = selectedIds
  // Set while rendering, so React starts over at once with the containers open instead of first
  // drawing the tree without the row. Remembering the id ends the repetition, and it also lets
  // someone close a container around the chosen element without it springing open again.
  if (first !== lastChosen) {
    setLastChosen(first)
    const around = first ? containersOf(design.store, first).filter((id) => !openIds.has(id)) : []
    if (around.length) setOpenIds(new Set([...openIds, ...around]))
  }
  const pageId = page?.id
  const elements = page?.elements
  // A choice costs the same however many there are.
  const rows = useMemo(
    () => (pageId && elements ? layerRows(design.store, pageId, openIds) : []),
    [design, pageId, elements, openIds],
  )
  const at = useMemo(() => rows.findIndex(({ element }) => element.id === first), [rows, first])
  // oxlint-disable-next-line react/incompatible-library -- nothing of the list is kept between drawings
  const list = useVirtualizer({
    count: rows.length,
    estimateSize: () => rowHeight,
    getScrollElement: () => scroller.current,
    overscan: 8,
  })
  // With 'auto' the list stays put when the row is already in view.
  useEffect(() => {
    if (at >= 0) list.scrollToIndex(at, { align: 'auto' })
  }, [at, list])
  const toggle = useCallback((id: string) => {
    setOpenIds((before) => {
      const next = new Set(before)
      // delete answers false when the id was not in the set, which is the case for opening. The
      // set is a copy because React and the memo for rows notice a change by identity.
      if (!next.delete(id)) next.add(id)
      return next
    })
  }, [])
  // A row chosen by key may not be drawn until the next render, so the focus waits a frame.
  const focusChosen = () =>
    requestAnimationFrame(() => scroller.current?.querySelector<HTMLElement>('[aria-selected="true"]')?.focus())
  const endRenaming = useCallback((id: string | undefined) => setRenamedId(id), [])
  const choose = useCallback(
    (id: string, event: MouseEvent) => {
      // Reads the selection at the moment of the click, which keeps this callback the same when
      // the selection changes.
      const ids = chosenBy(event, id, rows, design.state.get().selectedIds)
      selectElements(ids, design.store.find(id)?.parentId)
    },
    [rows, design, selectElements],
  )
  // Must stay above the early return below, since hooks have to run in the same order in each
  // render.
  const entries = useLayerMenu(setRenamedId)
  if (!rows.length) {
    return (
      <EmptyState
        size="panel"
        icon={Layers}
        title={
          editor.productMode === 'presentation'
            ? t('layers.noneOnSlide', 'No elements on this slide')
            : t('i18n.noElementsOnThisPage', 'No elements on this page')
        }
        text={design.isReadOnly ? undefined : t('i18n.addElementsFromTheLeftPanel', 'Add elements from the left panel')}
      />
    )
  }
  const tree = (
    <div
      role="tree"
      tabIndex={-1}
      aria-label={t('layers.label', 'Layers')}
      aria-multiselectable
      onKeyDown={(event) => {
        if (!pressIn({ editor, rows, at, toggle, rename: setRenamedId }, event)) return
        event.preventDefault()
        event.stopPropagation()
        if (event.key.startsWith('Arrow')) focusChosen()
      }}
      onContextMenuCapture={({ target }) => {
        // The capture phase puts this ahead of bubbling handlers, so the row under the pointer is
        // selected first. A row that is already selected leaves a selection of several as it is.
        const id = target instanceof Element && target.closest<HTMLElement>('[data-layer]')?.dataset.layer
        if (id && !selectedIds.includes(id)) selectElements([id], design.store.find(id)?.parentId)
      }}
      className="relative outline-none"
      style={{ height: list.getTotalSize() }}
    >
      {list.getVirtualItems().map(({ index, start }) => {
        // One row at a time can take the focus by Tab: the chosen one, or row 0 when at is -1.
        const row = rows[index]
        return (
          row && (
            <div
              key={row.element.id}
              className="absolute inset-x-0 top-0"
              style={{ transform: `translateY(${start}px)` }}
            >
              <LayerRowView
                row={row}
                isChosen={selectedIds.includes(row.element.id)}
                isFocusable={index === Math.max(at, 0)}
                isRenaming={renamedId === row.element.id}
                onToggle={toggle}
                onRename={endRenaming}
                onChoose={choose}
              />
            </div>
          )
        )
      })}
    </div>
  )
  return (
    <div ref={scroller} className="min-h-0 flex-1 overflow-y-auto px-2 pb-4">
      {design.isReadOnly ? tree : <ContextMenu entries={entries}>{tree}</ContextMenu>}
    </div>
  )
}
