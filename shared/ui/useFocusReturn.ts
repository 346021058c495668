import { useRef } from 'react'

/** Leads the focus back to where it was before an overlay opened, unless it has gone on elsewhere. */
export function useFocusReturn() {
  const before = useRef<Element>(null)
  return {
    remember: () => {
      before.current = document.activeElement
    },
    leadBack: (event: Event) => {
      const element = before.current
      const isLost = document.activeElement === document.body
      if (!isLost || !(element instanceof HTMLElement) || !element.isConnected) return
      event.preventDefault()
      element.focus()
    },
  }
}
