import { move } from '@dnd-kit/helpers'
import { useSortable } from '@dnd-kit/react/sortable'
import { GripVertical } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from './Button'
import { classes } from './classes'
import { DragArea } from './DragArea'

/** More of them come when they are asked for: each can be pulled. */
const atOnce = 150

type Props<Row> = {
  label: string
  rows: Row[]
  nameOf: (row: Row) => string
  /** Keeps the ids in their new order, and ends once the rows have it; without it they stay where they are. */
  onOrder?: (ids: string[]) => Promise<unknown>
  /** Rows that are parts of a page, each as high as it needs. */
  isTall?: boolean
  children: (row: Row) => ReactNode
}

/** Rows that somebody puts into an order, by pulling them or with the arrow keys on their handle. */
export function SortableRows<Row extends { id: string }>({
  label,
  rows,
  nameOf,
  onOrder,
  isTall = false,
  children,
}: Props<Row>) {
  const { t } = useTranslation('common')
  const [carried, setCarried] = useState<string[]>()
  const [most, setMost] = useState(atOnce)
  const ids = rows.map(({ id }) => id)
  const byId = new Map(rows.map((row) => [row.id, row]))
  const shown = (carried ?? ids).slice(0, most).flatMap((id) => byId.get(id) ?? [])
  const keep = async (order: string[]) => {
    // A failure is told, and shows the former order.
    await onOrder?.(order).catch(() => undefined)
    setCarried((now) => (now === order ? undefined : now))
  }
  return (
    <DragArea
      onDragOver={(event) => setCarried((before) => move(before ?? ids, event))}
      onDragEnd={({ canceled }) => {
        if (!canceled && carried && carried.join() !== ids.join()) void keep(carried)
        else setCarried(undefined)
      }}
    >
      <ul aria-label={label} className="divide-y border-y">
        {shown.map((row, index) => (
          <SortableRow key={row.id} id={row.id} index={index} name={nameOf(row)} isFixed={!onOrder} isTall={isTall}>
            {children(row)}
          </SortableRow>
        ))}
      </ul>
      {rows.length > most && (
        <div className="mt-3">
          <Button onClick={() => setMost(most + atOnce)}>{t('dragging.more', 'Show more')}</Button>
        </div>
      )}
    </DragArea>
  )
}

type RowProps = { id: string; index: number; name: string; isFixed: boolean; isTall: boolean; children: ReactNode }

function SortableRow({ id, index, name, isFixed, isTall, children }: RowProps) {
  const { t } = useTranslation('common')
  const { ref, handleRef, isDragging } = useSortable({ id, index, disabled: isFixed })
  return (
    <li
      ref={ref}
      className={classes(
        'relative flex gap-3 text-sm',
        isTall
          ? 'items-start py-4'
          : 'min-h-14 items-center py-2 pe-1 [contain-intrinsic-size:auto_56px] [content-visibility:auto] hover:bg-hover',
        isDragging && 'opacity-40',
      )}
    >
      {!isFixed && (
        <button
          ref={handleRef}
          type="button"
          aria-label={t('dragging.move', 'Move {{name}}', { name })}
          className="relative z-1 flex h-8 w-5 shrink-0 cursor-grab items-center justify-center text-subtle-foreground"
        >
          <GripVertical size={16} aria-hidden />
        </button>
      )}
      {children}
    </li>
  )
}
