import { useEffect } from 'react'

/** Two fingers mean the page of the design, never the page of the browser. One finger still scrolls panels. */
export function usePreventBrowserPinchZoom(isEnabled = true): void {
  useEffect(() => {
    if (!isEnabled) return undefined
    const listening = new AbortController()
    const options = { passive: false, signal: listening.signal }
    const prevent = (event: Event) => event.preventDefault()
    for (const name of ['gesturestart', 'gesturechange', 'gestureend'])
      document.addEventListener(name, prevent, options)
    document.addEventListener('touchmove', (event) => event.touches.length > 1 && prevent(event), options)
    return () => listening.abort()
  }, [isEnabled])
}
