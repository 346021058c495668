import type { KeyboardEvent, RefObject } from 'react'

const cellOf = (box: HTMLElement, rowId: string | undefined, propertyId: string | undefined) =>
  box.querySelector<HTMLElement>(`[data-row="${rowId}"] [data-property="${propertyId}"] [data-cell]`)

type Keys = {
  onClear?: (rowId: string, propertyId: string) => void
  /** Enter in the last row goes on in a new one. */
  onNewRow?: (propertyId?: string) => void
}

/** Arrows go from cell to cell, Enter in a field to the one below it, and Delete empties a cell. */
export function useCellKeys(box: RefObject<HTMLElement | null>, { onClear, onNewRow }: Keys) {
  return (event: KeyboardEvent<HTMLElement>) => {
    const { target } = event
    const cell = target instanceof HTMLElement ? target.closest<HTMLElement>('[data-property]') : null
    const row = cell?.closest<HTMLElement>('[data-row]')
    if (!box.current || !cell || !row || !(target instanceof HTMLElement) || !event.currentTarget.contains(target))
      return
    const isInField = target.matches('input:not([type=checkbox])')
    const rows = [...box.current.querySelectorAll<HTMLElement>('[data-row]')]
    const cells = [...row.querySelectorAll<HTMLElement>('[data-property]')]
    const [y, x] = [rows.indexOf(row), cells.indexOf(cell)]
    const { property } = cell.dataset
    if (isInField) {
      if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
      const next = rows[y + 1]
      const group = event.currentTarget
      if (!next) onNewRow?.(property)
      // The field gives the focus back to its own cell first. What is typed next must not begin that one anew.
      queueMicrotask(() => {
        if (next && box.current) cellOf(box.current, next.dataset.row, property)?.focus()
        else if (onNewRow) group.focus()
      })
      return
    }
    if (!target.matches('[data-cell]') || event.metaKey || event.ctrlKey || event.altKey) return
    const onwards = getComputedStyle(box.current).direction === 'rtl' ? -1 : 1
    const steps: Record<string, [x: number, y: number] | undefined> = {
      ArrowUp: [0, -1],
      ArrowDown: [0, 1],
      ArrowLeft: [-onwards, 0],
      ArrowRight: [onwards, 0],
    }
    const step = steps[event.key]
    if (step) {
      const next = rows[y + step[1]]
      const beside = cells[x + step[0]]
      event.preventDefault()
      if (next && beside) cellOf(box.current, next.dataset.row, beside.dataset.property)?.focus()
    } else if (event.key === 'Delete' || event.key === 'Backspace') {
      event.preventDefault()
      onClear?.(row.dataset.row ?? '', property ?? '')
    }
  }
}
