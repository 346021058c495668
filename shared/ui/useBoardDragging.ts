import { useEffect, useEffectEvent, useState, type RefObject } from 'react'
import type { BoardDragging } from './boardDragging'
import type { useBoardMove } from './useBoardMove'

type Move = Pick<ReturnType<typeof useBoardMove>, 'lift' | 'hold' | 'drop' | 'putBack'>

/** The pointer can carry cards a moment after they stand: its library weighs more than the board. */
export function useBoardDragging(
  carried: RefObject<HTMLElement | null>,
  canMove: boolean,
  move: Move,
): BoardDragging | undefined {
  const [dragging, setDragging] = useState<BoardDragging>()
  const lift = useEffectEvent((id: string) => move.lift(id, false))
  const hold = useEffectEvent(move.hold)
  const drop = useEffectEvent(move.drop)
  const putBack = useEffectEvent(move.putBack)
  useEffect(() => {
    if (!canMove) return
    let started: BoardDragging | undefined
    let isGone = false
    void import('./boardDragging').then(({ startDragging }) => {
      if (isGone || !carried.current) return
      started = startDragging(carried.current, { lift, hold, drop, putBack })
      setDragging(started)
    })
    return () => {
      isGone = true
      started?.stop()
      setDragging(undefined)
    }
  }, [canMove, carried])
  return dragging
}
