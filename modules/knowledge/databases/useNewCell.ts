import { type RefObject, useCallback, useEffect, useRef } from 'react'

/** Goes to a cell of a row that is only being made, as soon as it is drawn. */
export function useNewCell(box: RefObject<HTMLElement | null>) {
  const wanted = useRef<{ cell: string; isSought?: boolean }>(undefined)
  useEffect(() => {
    if (!wanted.current || !box.current) return
    const cell = box.current.querySelector<HTMLElement>(wanted.current.cell)
    if (cell) {
      wanted.current = undefined
      cell.focus()
    } else if (!wanted.current.isSought) {
      wanted.current.isSought = true
      // Rows without words come last, whatever they are sorted by. Of many only those in view are drawn.
      const grid = box.current.querySelector('[role=grid]')?.parentElement
      requestAnimationFrame(() => grid?.scrollTo({ top: grid.scrollHeight }))
    }
  })
  return useCallback((rowId: string, propertyId: string) => {
    wanted.current = { cell: `[data-row="${rowId}"] [data-property="${propertyId}"] [data-cell]` }
  }, [])
}
