import { type RefObject, useEffect, useEffectEvent } from 'react'
import { isShortcut } from './shortcut'

/** Whether keys belong to what has the focus: a field, or a player that they wind. */
export const isTyping = (target: EventTarget | null) =>
  target instanceof HTMLElement && (target.isContentEditable || target.matches('input, textarea, select, audio, video'))

/**
 * Calls back when the keys are pressed anywhere on the page. Single letters wait while somebody types or a dialog is open:
 * one in which they do something themselves is known by an element of theirs in it.
 */
export function useShortcut(shortcut: string, onPress: () => void, own?: RefObject<HTMLElement | null>) {
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (event.defaultPrevented || event.isComposing || !isShortcut(event, shortcut)) return
    const isOpenElsewhere = [...document.querySelectorAll('[aria-modal="true"], [role="menu"]')].some(
      (one) => !one.contains(own?.current ?? null),
    )
    if (!shortcut.includes('⌘') && (isTyping(event.target) || isOpenElsewhere)) return
    event.preventDefault()
    onPress()
  })
  useEffect(() => {
    window.addEventListener('keydown', press)
    return () => window.removeEventListener('keydown', press)
  }, [])
}
