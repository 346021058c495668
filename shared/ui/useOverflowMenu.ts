import { useState, type RefObject } from 'react'
import type { MenuEntry } from './menuEntries'
import { splitMenuActions } from './splitMenuActions'
import { useMatchMedia } from './useMatchMedia'

/** A menu stands so far away from its button, and from the edge of the screen. */
const gaps = 12

/** The larger room above or below what opens a menu. */
function roomAt(anchor: Element | null): number {
  if (!anchor) return window.innerHeight * 0.6
  const { top, bottom } = anchor.getBoundingClientRect()
  return Math.max(window.innerHeight - bottom, top) - gaps
}

/** A menu as far as it has room where it opens; the rest belongs behind "More". */
export function useOverflowMenu(actions: MenuEntry[], anchor: RefObject<Element | null>) {
  const isTouched = useMatchMedia('(pointer: coarse)')
  const [room, setRoom] = useState(() => window.innerHeight * 0.6)
  return {
    ...splitMenuActions(actions, room, isTouched),
    onMenuOpen: () => void requestAnimationFrame(() => setRoom(roomAt(anchor.current))),
  }
}
