import { Blend, Eye, EyeOff, Lock, LockOpen, Shapes } from 'lucide-react'
import { type DragEvent, type KeyboardEvent, memo, type MouseEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { placeBeside } from '~/modules/canvas/commands/arrange'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { elementIcons } from '~/modules/canvas/editor/elementIcons'
import { layerName, type LayerRow } from '~/modules/canvas/editor/panels/layerRows'
import { classes } from '~/shared/ui/classes'
import { FoldMark } from '~/shared/ui/FoldMark'
import { IconButton } from '~/shared/ui/IconButton'
import { treeIndent } from '~/shared/ui/treeIndent'

type Props = {
  row: LayerRow
  isChosen: boolean
  isFocusable: boolean
  isRenaming: boolean
  onToggle: (id: string) => void
  /** Nothing ends it. */
  onRename: (id: string | undefined) => void
  onChoose: (id: string, event: MouseEvent) => void
}

const dragged = 'application/x-layer'

/** Writes the name where it stands. */
function NameField({ name, onEnd }: { name: string; onEnd: (name?: string) => void }) {
  const { t } = useTranslation('editor')
  const [value, setValue] = useState(name)
  const press = (event: KeyboardEvent) => {
    event.stopPropagation()
    if (event.key === 'Enter') onEnd(value)
    if (event.key === 'Escape') onEnd()
  }
  return (
    <input
      // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person has just asked for it
      autoFocus
      aria-label={t('layers.name', 'Name of the layer')}
      maxLength={200}
      value={value}
      onFocus={({ currentTarget }) => currentTarget.select()}
      onChange={({ currentTarget }) => setValue(currentTarget.value)}
      onKeyDown={press}
      onClick={(event) => event.stopPropagation()}
      onBlur={() => onEnd(value)}
      className="h-6 min-w-0 flex-1 rounded-sm border border-primary bg-card px-1 text-sm text-foreground outline-none pointer-coarse:text-lg"
    />
  )
}

/** Moves what is dragged above or below the row over which it is let go. */
function useLayerDrag({ element }: LayerRow, isChosen: boolean) {
  const { design } = useCanvasEditor()
  const [side, setSide] = useState<'above' | 'below'>()
  const sideOf = ({ clientY, currentTarget }: DragEvent) => {
    const { top, height } = currentTarget.getBoundingClientRect()
    return clientY < top + height / 2 ? 'above' : 'below'
  }
  return {
    side,
    handlers: {
      draggable: !design.isReadOnly,
      onDragStart(event: DragEvent) {
        const ids = isChosen ? design.state.get().selectedIds : [element.id]
        event.dataTransfer.setData(dragged, JSON.stringify(ids))
        event.dataTransfer.effectAllowed = 'move'
      },
      onDragOver(event: DragEvent) {
        if (!event.dataTransfer.types.includes(dragged)) return
        event.preventDefault()
        setSide(sideOf(event))
      },
      onDragLeave: () => setSide(undefined),
      onDrop(event: DragEvent) {
        setSide(undefined)
        const stored = event.dataTransfer.getData(dragged)
        if (!stored) return
        event.preventDefault()
        const ids: unknown = JSON.parse(stored)
        if (!Array.isArray(ids)) return
        design.run(placeBeside(design.store, design.state.get().pageId, ids.map(String), element.id, sideOf(event)))
      },
    },
  }
}

/** What is asked and done at once, without opening a menu. */
function LayerSwitches({ element: { id, locked, visible } }: Pick<LayerRow, 'element'>) {
  const { t } = useTranslation('editor')
  const { design, guardedToggleLock, toggleVisibility } = useCanvasEditor()
  const { canOnElement } = design.permissions.get()
  const element = design.store.find(id)
  const [mayLock, mayHide] = [element && canOnElement(element, 'move'), element && canOnElement(element, 'delete')]
  const isHidden = visible === false
  const atHand = 'opacity-0 group-focus-within/row:opacity-100 group-hover/row:opacity-100 pointer-coarse:opacity-100'
  return (
    <span className="flex shrink-0">
      {mayLock && (
        <span className={classes(!locked && atHand)}>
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
        </span>
      )}
      {mayHide && (
        <span className={classes(!isHidden && atHand)}>
          <IconButton
            size="xs"
            tabIndex={-1}
            icon={isHidden ? EyeOff : Eye}
            label={isHidden ? t('layers.show', 'Show') : t('layers.hide', 'Hide')}
            onClick={(event) => {
              event.stopPropagation()
              toggleVisibility(id)
            }}
          />
        </span>
      )}
    </span>
  )
}

/** One layer. It is drawn again when it or its place changes, not when another one is chosen. */
export const LayerRowView = memo(function LayerRowView(props: Props) {
  const { row, isChosen, isFocusable, isRenaming, onToggle, onRename, onChoose } = props
  const { element, depth, isOpen } = row
  const { id, type, visible, parentId } = element
  const { t } = useTranslation('editor')
  const { design, renameElement } = useCanvasEditor()
  const { side, handlers } = useLayerDrag(row, isChosen)
  const isMask = !!parentId && design.store.find(parentId)?.mask?.nodeId === id
  const Icon = isMask ? Blend : (elementIcons[type] ?? Shapes)
  const name = layerName(element)
  return (
    // The keys of the whole list are heard above.
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events
    <div
      role="treeitem"
      data-layer={id}
      aria-level={depth + 1}
      aria-selected={isChosen}
      aria-expanded={isOpen}
      tabIndex={isFocusable ? 0 : -1}
      {...handlers}
      draggable={handlers.draggable && !isRenaming}
      onClick={(event) => onChoose(id, event)}
      onDoubleClick={() => !design.isReadOnly && onRename(id)}
      style={{ paddingInlineStart: 8 + treeIndent(depth) }}
      className={classes(
        'group/row ring-inset-focus relative flex h-8 items-center gap-1.5 rounded-md pe-1 text-sm hover:bg-hover aria-selected:bg-primary-soft aria-selected:text-primary-text',
        visible === false && 'opacity-60',
      )}
    >
      {side && (
        <span
          aria-hidden
          className={classes(
            'absolute inset-x-1 h-0.5 rounded-full bg-primary',
            side === 'above' ? '-top-px' : '-bottom-px',
          )}
        />
      )}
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
      {isRenaming ? (
        <NameField
          name={name}
          onEnd={(written) => {
            if (written !== undefined && written.trim() !== name) renameElement(id, written)
            onRename(undefined)
          }}
        />
      ) : (
        <span className="min-w-0 flex-1 truncate">{name}</span>
      )}
      {!design.isReadOnly && !isRenaming && <LayerSwitches element={element} />}
    </div>
  )
})
