import { useEffect } from 'react'

/** In an editor that zooms its own stage, the wheel and the fingers never enlarge the whole page. */
export function useBlockBrowserZoom(): void {
  useEffect(() => {
    const closing = new AbortController()
    const options = { passive: false, signal: closing.signal }
    const refuse = (event: Event) => event.preventDefault()
    const refuseZoom = (event: WheelEvent) => (event.ctrlKey || event.metaKey) && event.preventDefault()
    document.addEventListener('wheel', refuseZoom, options)
    for (const gesture of ['gesturestart', 'gesturechange']) document.addEventListener(gesture, refuse, options)
    return () => closing.abort()
  }, [])
}
