import { useVirtualizer } from '@tanstack/react-virtual'
import { Blend, Eye, EyeOff, Lock, LockOpen, Shapes } from 'lucide-react'
import { type DragEvent, type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { placeBeside } from '~/modules/canvas/commands/arrange'
import { elementIcons } from '~/modules/canvas/editor/elementIcons'
import { useCanvasEditor, useCurrentPage, useEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { classes } from '~/shared/ui/classes'
import { FoldMark } from '~/shared/ui/FoldMark'
import { IconButton } from '~/shared/ui/IconButton'
import { containersOf, layerName, type LayerRow, layerRows } from './layerRows'

const rowHeight = 32

type RowProps = { row: LayerRow; isChosen: boolean; isFocusable: boolean; onToggle: (id: string) => void }

function LayerRowView({ row: { element, depth, isOpen }, isChosen, isFocusable, onToggle }: RowProps) {
  const { t } = useTranslation('editor')
  const { design, selectElements, guardedToggleLock, toggleVisibility } = useCanvasEditor()
  const { id, type, locked, visible, parentId } = element
  const [isTarget, setTarget] = useState(false)
  const isMask = !!parentId && design.store.find(parentId)?.mask?.nodeId === id
  const Icon = isMask ? Blend : (elementIcons[type] ?? Shapes)
  const drop = (event: DragEvent) => {
    event.preventDefault()
    setTarget(false)
    const moved = event.dataTransfer.getData('application/x-layer')
    const { pageId } = design.state.get()
    if (moved && moved !== id && design.store.find(moved)?.parentId === parentId) {
      design.run(placeBeside(design.store, pageId, moved, id, 'above'))
    }
  }
  return (
    // The arrow keys of the whole list are heard above.
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events
    <div
      role="treeitem"
      data-layer={id}
      aria-level={depth + 1}
      aria-selected={isChosen}
      aria-expanded={isOpen}
      tabIndex={isFocusable ? 0 : -1}
      draggable={!design.isReadOnly}
      onDragStart={(event) => event.dataTransfer.setData('application/x-layer', id)}
      onDragOver={(event) => {
        event.preventDefault()
        setTarget(true)
      }}
      onDragLeave={() => setTarget(false)}
      onDrop={drop}
      onClick={() => selectElements([id], parentId)}
      style={{ paddingInlineStart: 8 + depth * 16 }}
      className={classes(
        'group/row ring-inset-focus flex h-8 items-center gap-1.5 rounded-md pe-1 text-sm hover:bg-hover aria-selected:bg-primary-soft aria-selected:text-primary-text',
        isTarget && 'border-t-2 border-primary',
        visible === false && 'opacity-60',
      )}
    >
      <button
        type="button"
        tabIndex={-1}
        aria-label={isOpen ? t('layers.close', 'Hide what is in it') : t('layers.open', 'Show what is in it')}
        onClick={(event) => {
          event.stopPropagation()
          onToggle(id)
        }}
        className={classes(
          'flex size-4 shrink-0 items-center justify-center text-subtle-foreground',
          isOpen === undefined && 'invisible',
        )}
      >
        <FoldMark isOpen={isOpen === true} size={12} />
      </button>
      <Icon size={14} className="shrink-0 text-subtle-foreground" aria-hidden />
      <span className="min-w-0 flex-1 truncate">{layerName(element)}</span>
      {!design.isReadOnly && (
        <span
          className={classes(
            'flex shrink-0',
            !locked && visible !== false && 'opacity-0 group-focus-within/row:opacity-100 group-hover/row:opacity-100',
          )}
        >
          <IconButton
            size="xs"
            tabIndex={-1}
            icon={locked ? Lock : LockOpen}
            label={locked ? t('layers.unlock', 'Unlock') : t('layers.lock', 'Lock')}
            onClick={(event) => {
              event.stopPropagation()
              guardedToggleLock(id)
            }}
          />
          <IconButton
            size="xs"
            tabIndex={-1}
            icon={visible === false ? EyeOff : Eye}
            label={visible === false ? t('layers.show', 'Show') : t('layers.hide', 'Hide')}
            onClick={(event) => {
              event.stopPropagation()
              toggleVisibility(id)
            }}
          />
        </span>
      )}
    </div>
  )
}

export function LayersPanel() {
  const { t } = useTranslation('editor')
  const { design, selectElements } = useCanvasEditor()
  const page = useCurrentPage()
  const { selectedIds } = useEditorState()
  const scroller = useRef<HTMLDivElement>(null)
  const [openIds, setOpenIds] = useState<ReadonlySet<string>>(new Set())
  const [lastChosen, setLastChosen] = useState<string>()
  const [first] = selectedIds
  if (first !== lastChosen) {
    setLastChosen(first)
    if (first) setOpenIds(new Set([...openIds, ...containersOf(design.store, first)]))
  }
  const rows = page ? layerRows(design.store, page.id, openIds) : []
  const at = rows.findIndex(({ element }) => element.id === first)
  // oxlint-disable-next-line react/incompatible-library -- nothing of the list is kept between drawings
  const list = useVirtualizer({
    count: rows.length,
    estimateSize: () => rowHeight,
    getScrollElement: () => scroller.current,
    overscan: 8,
  })
  useEffect(() => {
    if (at >= 0) list.scrollToIndex(at, { align: 'auto' })
  }, [at, list])

  const toggle = (id: string) => {
    const next = new Set(openIds)
    if (!next.delete(id)) next.add(id)
    setOpenIds(next)
  }
  const press = (event: KeyboardEvent) => {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    const row = rows[at]
    if (step) {
      const next = rows[Math.min(rows.length - 1, Math.max(0, at + step))]
      if (next) selectElements([next.element.id], next.element.parentId)
      requestAnimationFrame(() => scroller.current?.querySelector<HTMLElement>('[aria-selected="true"]')?.focus())
    } else if (row?.isOpen === false && event.key === 'ArrowRight') toggle(row.element.id)
    else if (row?.isOpen && event.key === 'ArrowLeft') toggle(row.element.id)
    else return
    event.preventDefault()
    event.stopPropagation()
  }

  if (!rows.length)
    return <p className="px-4 text-sm text-muted-foreground">{t('layers.empty', 'This page is empty')}</p>
  return (
    <div ref={scroller} className="min-h-0 flex-1 overflow-y-auto px-2 pb-4">
      <div
        role="tree"
        tabIndex={-1}
        aria-label={t('layers.label', 'Layers')}
        onKeyDown={press}
        className="relative outline-none"
        style={{ height: list.getTotalSize() }}
      >
        {list.getVirtualItems().map(({ index, start }) => {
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
                  onToggle={toggle}
                />
              </div>
            )
          )
        })}
      </div>
    </div>
  )
}
