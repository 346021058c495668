import { useEffect, useRef, useState, type DragEvent, type FocusEvent, type KeyboardEvent } from 'react'
import type { Assignment } from '~/modules/people/roster/rosterData'

type Place = { employee_id: string; date: string }

type Acts = {
  canPlan: boolean
  find: (id: string | undefined) => Assignment | undefined
  move: (assignment: Assignment, place: Place) => void
  copy: (assignment: Assignment, place: Place) => void
  remove: (assignment: Assignment) => void
}

const placeOf = (target: EventTarget): Place | undefined => {
  const cell = target instanceof Element ? target.closest<HTMLElement>('[data-person]') : null
  const { person, day } = cell?.dataset ?? {}
  return person && day ? { employee_id: person, date: day } : undefined
}
const idOf = (target: EventTarget) =>
  target instanceof Element ? target.closest<HTMLElement>('[data-assignment]')?.dataset.assignment : undefined

/** The button to which an arrow leads: along the row, or along the day over all rows. */
function neighbour(from: Element, key: string): HTMLElement | null | undefined {
  const cell = from.closest<HTMLElement>('[data-person]')
  if (key === 'ArrowLeft' || key === 'ArrowRight') {
    // Days without a shift have no button for those who do not plan.
    const row = [...(cell?.parentElement?.querySelectorAll<HTMLElement>('[data-person]:has(button)') ?? [])]
    return row[row.indexOf(cell!) + (key === 'ArrowRight' ? 1 : -1)]?.querySelector('button')
  }
  const column = [
    ...(cell?.closest('[role=grid]')?.querySelectorAll<HTMLElement>(`[data-day="${cell.dataset.day}"] button`) ?? []),
  ]
  const at = column.indexOf(from.closest('button') ?? column[0]!)
  return column[at + (key === 'ArrowDown' ? 1 : -1)]
}

/**
 * Planning by mouse and keys, heard by the grid as a whole: its rows know nothing of it. Dragging moves a shift, with Alt it
 * copies. Arrows walk, Space lifts a shift and puts it down, ⌘C and ⌘V copy it, Delete takes it away.
 */
export function useGridKeys({ canPlan, find, move, copy, remove }: Acts) {
  const [lifted, setLifted] = useState<Assignment>()
  const copied = useRef<Assignment>(undefined)
  const dragged = useRef<Assignment>(undefined)
  const focused = useRef<{ grid: HTMLElement; place: Place }>(undefined)

  // A shift that moves or goes takes the button with it on which the person stood: they stay in its cell.
  useEffect(() => {
    if (!focused.current || document.activeElement !== document.body) return
    const { grid, place } = focused.current
    const cell = `[data-person="${place.employee_id}"][data-day="${place.date}"]`
    grid.querySelector<HTMLElement>(`${cell} button`)?.focus()
  })

  const drop = (assignment: Assignment | undefined, place: Place | undefined, isCopy: boolean) => {
    if (!assignment || !place) return
    const isSame = assignment.employee_id === place.employee_id && assignment.date === place.date
    if (isSame) return
    if (isCopy) copy(assignment, place)
    else move(assignment, place)
  }
  const press = (event: KeyboardEvent) => {
    const assignment = find(idOf(event.target))
    const isCommand = event.metaKey || event.ctrlKey
    if (isCommand && event.key === 'c' && assignment) copied.current = assignment
    else if (isCommand && event.key === 'v') drop(copied.current, placeOf(event.target), true)
    else if (event.key.startsWith('Arrow')) neighbour(event.target as Element, event.key)?.focus()
    else if (event.key === ' ' && canPlan && (lifted || assignment)) {
      if (lifted) drop(lifted, placeOf(event.target), event.altKey)
      setLifted(lifted ? undefined : assignment)
    } else if (event.key === 'Escape' && lifted) setLifted(undefined)
    else if ((event.key === 'Delete' || event.key === 'Backspace') && assignment) remove(assignment)
    else return
    event.preventDefault()
  }

  return {
    lifted,
    grid: {
      onKeyDown: press,
      onDragStart: (event: DragEvent) => {
        dragged.current = find(idOf(event.target))
        event.dataTransfer.setData('text/plain', dragged.current?.shift?.name ?? '')
        event.dataTransfer.effectAllowed = 'copyMove'
      },
      onDragOver: (event: DragEvent) => {
        if (!dragged.current || !placeOf(event.target)) return
        event.preventDefault()
        event.dataTransfer.dropEffect = event.altKey ? 'copy' : 'move'
      },
      onDrop: (event: DragEvent) => {
        event.preventDefault()
        drop(dragged.current, placeOf(event.target), event.altKey)
        dragged.current = undefined
      },
      onDragEnd: () => {
        dragged.current = undefined
      },
      // One stop of the Tab key leads into the grid, and the next one out of it.
      onFocus: ({ target, currentTarget }: FocusEvent<HTMLElement>) => {
        if (target === currentTarget) currentTarget.querySelector<HTMLElement>('[data-person] button')?.focus()
        currentTarget.tabIndex = -1
        const place = placeOf(target)
        if (place) focused.current = { grid: currentTarget, place }
      },
      onBlur: ({ currentTarget, relatedTarget }: FocusEvent<HTMLElement>) => {
        if (currentTarget.contains(relatedTarget)) return
        currentTarget.tabIndex = 0
        focused.current = undefined
      },
    },
  }
}
