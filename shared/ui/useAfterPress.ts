import { useEffect, useRef } from 'react'

/**
 * Does something once the mouse is let go. Words that appear while somebody presses a button would move it away from
 * under their finger, and the press would count for nothing.
 */
export function useAfterPress() {
  const isPressed = useRef(false)
  useEffect(() => {
    const follow = ({ type }: Event) => void (isPressed.current = type === 'pointerdown')
    const events = ['pointerdown', 'pointerup', 'pointercancel']
    events.forEach((name) => addEventListener(name, follow, true))
    return () => events.forEach((name) => removeEventListener(name, follow, true))
  }, [])
  return (work: () => void) => {
    if (isPressed.current) addEventListener('pointerup', () => setTimeout(work), { once: true })
    else setTimeout(work)
  }
}
