/*
 * Turns touches on a row into a sideways push that either springs back or carries the row off and
 * calls the action. The start of the touch is kept in a ref, the first clear movement settles
 * whether it is a swipe or a scroll, and the end compares the distance with a threshold. The row
 * is moved through its style directly, so no render is needed while the finger moves.
 */
import { useRef, type TouchEvent } from 'react'

/** From here on the action can be read. */
const shown = 96
/**
 * Up to this many pixels a movement decides nothing, so a tap that trembles does not shift the
 * row.
 */
const still = 10

/** Lets a finger push a row towards the start of the line: half its width does what stands behind it. */
export function useSwipeAway(onAway: () => void, isOn: boolean) {
  const from = useRef<{ x: number; y: number; way?: 'across' | 'along' }>(undefined)
  const move = (row: HTMLElement, distance: number, isLetGo = false) => {
    // Only the way back or out is animated; under the finger a transition would make the row lag
    // behind.
    row.style.transition = isLetGo ? 'transform 150ms ease-out' : ''
    row.style.transform = distance ? `translateX(${distance}px)` : ''
  }
  // This comes after useRef, so the hook is called on each render whatever isOn says.
  if (!isOn) return {}
  // It reads changedTouches, because a finger that was lifted is no longer in touches when the
  // touch ends.
  const distanceOf = ({ currentTarget: row, changedTouches }: TouchEvent<HTMLElement>) => {
    const finger = changedTouches[0]
    const isRightToLeft = getComputedStyle(row).direction === 'rtl'
    const across = (finger?.clientX ?? 0) - (from.current?.x ?? 0)
    // Only a push towards the start counts: from left to right, -120 stays -120 and 40 becomes 0.
    // From right to left it is the other way round.
    return isRightToLeft ? Math.max(0, across) : Math.min(0, across)
  }
  return {
    onTouchStart({ touches }: TouchEvent<HTMLElement>) {
      const finger = touches[0]
      // A second finger drops the start, so the gesture no longer moves the row.
      from.current = finger && touches.length === 1 ? { x: finger.clientX, y: finger.clientY } : undefined
    },
    onTouchMove(event: TouchEvent<HTMLElement>) {
      const finger = event.touches[0]
      const start = from.current
      if (!start || !finger) return
      const [across, along] = [Math.abs(finger.clientX - start.x), Math.abs(finger.clientY - start.y)]
      // The way is chosen once and kept until the touch ends. 18 across and 9 along is a swipe, as
      // 18 is more than 13.5; 12 across and 9 along is left to scrolling.
      if (!start.way && Math.max(across, along) > still) start.way = across > along * 1.5 ? 'across' : 'along'
      if (start.way === 'across') move(event.currentTarget, distanceOf(event))
    },
    onTouchEnd(event: TouchEvent<HTMLElement>) {
      const row = event.currentTarget
      // The distance is measured from the start, so it has to be taken before the start is
      // cleared.
      const distance = from.current?.way === 'across' ? distanceOf(event) : 0
      from.current = undefined
      // A row 360 wide has to be pushed more than 180, a row 150 wide more than 96.
      const isAway = Math.abs(distance) > Math.max(shown, row.offsetWidth / 2)
      move(row, isAway ? Math.sign(distance) * row.offsetWidth : 0, true)
      if (isAway) onAway()
    },
    onTouchCancel(event: TouchEvent<HTMLElement>) {
      from.current = undefined
      move(event.currentTarget, 0, true)
    },
  }
}
