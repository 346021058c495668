import { useEffect, useEffectEvent, useState, type RefObject } from 'react'
import type { BoardDragging } from './boardDragging'
import type { useBoardMove } from './useBoardMove'

type Move = Pick<ReturnType<typeof useBoardMove>, 'lift' | 'hold' | 'drop' | 'putBack'>
type Remove = (() => void) | void | null
/** Makes a card or a column known to the library; gives back what takes it out again. */
type Part = (dragging: BoardDragging) => Remove

/** Holds the cards and columns until there is what drags them. They are not drawn again for it. */
function createParts() {
  const parts = new Map<Part, Remove>()
  let dragging: BoardDragging | undefined
  return {
    add(part: Part) {
      parts.set(part, dragging && part(dragging))
      return () => {
        parts.get(part)?.()
        parts.delete(part)
      }
    },
    start(started: BoardDragging) {
      dragging = started
      for (const part of parts.keys()) parts.set(part, part(started))
    },
    stop() {
      for (const [part, remove] of parts) {
        remove?.()
        parts.set(part, undefined)
      }
      dragging?.stop()
      dragging = undefined
    },
  }
}

export type BoardParts = ReturnType<typeof createParts>

/** The pointer can carry cards a moment after they stand: its library weighs more than the board. */
export function useBoardDragging(carried: RefObject<HTMLElement | null>, canMove: boolean, move: Move): BoardParts {
  const [parts] = useState(createParts)
  const lift = useEffectEvent((id: string) => move.lift(id, false))
  const hold = useEffectEvent(move.hold)
  const drop = useEffectEvent(move.drop)
  const putBack = useEffectEvent(move.putBack)
  useEffect(() => {
    if (!canMove) return
    let isGone = false
    void import('./boardDragging').then(({ startDragging }) => {
      if (!isGone && carried.current) parts.start(startDragging(carried.current, { lift, hold, drop, putBack }))
    })
    return () => {
      isGone = true
      parts.stop()
    }
  }, [canMove, carried, parts])
  return parts
}
