import { ChevronRight } from 'lucide-react'
import { useState, type DragEvent, type KeyboardEvent, type ReactNode } from 'react'
import { classes } from './classes'
import { idsAbove, treeRows, type TreeItem } from './treeRows'
import { treeIndent } from './treeIndent'

export type TreeSpot = 'before' | 'into'

/** What can be pulled with the mouse, and where it may go. */
export type TreeDragging = {
  onStart?: (id: string, transfer: DataTransfer) => void
  accepts: (id: string, spot: TreeSpot, transfer: DataTransfer) => boolean
  onDrop: (id: string, spot: TreeSpot, transfer: DataTransfer) => void
}

type Props = {
  label: string
  /** In the order to show, each with the id of its parent. */
  items: TreeItem[]
  selected?: string
  onSelect: (id: string) => void
  /** Small buttons or a count at the end of a row. */
  rowEnd?: (id: string) => ReactNode
  dragging?: TreeDragging
  /** All of it can be seen at first, as in a short tree. */
  startsOpen?: boolean
}

/** The place of a row over which something is held: its upper edge stands for the place before it. */
function useDropSpot(dragging: TreeDragging | undefined) {
  const [over, setOver] = useState<{ id: string; spot: TreeSpot }>()
  const spotOf = (event: DragEvent, id: string) => {
    const { top, height } = event.currentTarget.getBoundingClientRect()
    const spots: TreeSpot[] = event.clientY - top < height / 3 ? ['before', 'into'] : ['into', 'before']
    return spots.find((spot) => dragging?.accepts(id, spot, event.dataTransfer))
  }
  const partsOf = (id: string) =>
    dragging && {
      draggable: dragging.onStart !== undefined,
      onDragStart: (event: DragEvent) => dragging.onStart?.(id, event.dataTransfer),
      onDragOver: (event: DragEvent) => {
        const spot = spotOf(event, id)
        if (spot) event.preventDefault()
        if (over?.id !== id || over.spot !== spot) setOver(spot && { id, spot })
      },
      onDragLeave: () => setOver(undefined),
      onDrop: (event: DragEvent) => {
        const spot = spotOf(event, id)
        event.preventDefault()
        setOver(undefined)
        if (spot) dragging.onDrop(id, spot, event.dataTransfer)
      },
    }
  return { partsOf, spotAt: (id: string) => (over?.id === id ? over.spot : undefined) }
}

export function Tree({ label, items, selected, onSelect, rowEnd, dragging, startsOpen = false }: Props) {
  const [changedIds, setChangedIds] = useState<ReadonlySet<string>>(
    () => new Set(startsOpen ? [] : idsAbove(items, selected)),
  )
  const openIds = new Set(items.map(({ id }) => id).filter((id) => changedIds.has(id) !== startsOpen))
  const { partsOf, spotAt } = useDropSpot(dragging)
  const rows = treeRows(items, openIds)
  const focusable = rows.some(({ item }) => item.id === selected) ? selected : rows[0]?.item.id

  const setOpen = (id: string, isOpen: boolean) => {
    const next = new Set(changedIds)
    if (isOpen !== startsOpen) next.add(id)
    else next.delete(id)
    setChangedIds(next)
  }

  const moveByKeys = (event: KeyboardEvent<HTMLElement>) => {
    const elements = [...event.currentTarget.querySelectorAll<HTMLElement>('[role="treeitem"]')]
    const at = elements.findIndex((element) => element === event.target)
    const row = rows[at]
    if (!row) return
    const isRightToLeft = getComputedStyle(event.currentTarget).direction === 'rtl'
    const inward = isRightToLeft ? 'ArrowLeft' : 'ArrowRight'
    const outward = isRightToLeft ? 'ArrowRight' : 'ArrowLeft'
    const focus = (index: number) => elements[index]?.focus()
    if (event.key === 'ArrowDown') focus(at + 1)
    else if (event.key === 'ArrowUp') focus(at - 1)
    else if (event.key === 'Home') focus(0)
    else if (event.key === 'End') focus(elements.length - 1)
    else if (event.key === 'Enter' || event.key === ' ') onSelect(row.item.id)
    else if (event.key === inward && row.isOpen === false) setOpen(row.item.id, true)
    else if (event.key === inward && row.isOpen) focus(at + 1)
    else if (event.key === outward && row.isOpen) setOpen(row.item.id, false)
    else if (event.key === outward) focus(rows.findIndex(({ item }) => item.id === row.item.parentId))
    else return
    event.preventDefault()
  }

  return (
    <div role="tree" aria-label={label} tabIndex={-1} onKeyDown={moveByKeys} className="outline-none">
      {rows.map(({ item: { id, label: name, icon: Icon }, depth, isOpen }) => (
        // The arrow keys of the whole tree are heard above.
        // oxlint-disable-next-line jsx-a11y/click-events-have-key-events
        <div
          key={id}
          role="treeitem"
          aria-level={depth + 1}
          aria-expanded={isOpen}
          aria-selected={id === selected}
          tabIndex={id === focusable ? 0 : -1}
          // What lies in a row, such as a menu, acts by itself.
          onClick={({ target, currentTarget }) =>
            target instanceof Element && target.closest('button, [role="treeitem"]') === currentTarget && onSelect(id)
          }
          {...partsOf(id)}
          data-drop={spotAt(id)}
          style={{ paddingInlineStart: 4 + treeIndent(depth) }}
          className="group/row ring-inset-focus flex h-8 items-center gap-1.5 rounded-md pe-2 text-sm hover:bg-hover aria-selected:bg-primary-soft aria-selected:font-medium aria-selected:text-primary-text data-[drop=before]:shadow-[0_-2px_0_hsl(var(--primary))] data-[drop=into]:bg-primary-soft pointer-coarse:h-11"
        >
          {/* The arrow keys do the same. */}
          {/* oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions */}
          <span
            onClick={(event) => {
              if (isOpen === undefined) return
              event.stopPropagation()
              setOpen(id, !isOpen)
            }}
            className={classes(
              'flex size-5 shrink-0 items-center justify-center rounded-xs',
              isOpen !== undefined && 'hover:bg-pressed',
            )}
          >
            {isOpen !== undefined && (
              <span className={classes('text-subtle-foreground', isOpen && 'fold-open')}>
                <ChevronRight size={14} aria-hidden />
              </span>
            )}
          </span>
          {Icon && <Icon size={16} className="shrink-0 text-subtle-foreground" aria-hidden />}
          <span className="min-w-0 flex-1 truncate-name">{name}</span>
          {rowEnd?.(id)}
        </div>
      ))}
    </div>
  )
}
