import { useEffect, useState } from 'react'

/** The part of the window that the keyboard of a phone leaves free. */
export function useVisibleRoom() {
  const [room, setRoom] = useState({ top: 0, height: window.innerHeight, keyboard: 0 })
  useEffect(() => {
    const view = window.visualViewport
    if (!view) return undefined
    const measure = () => {
      const [top, height] = [Math.round(view.offsetTop), Math.round(view.height)]
      // Zoomed in, the visible part is smaller without any keyboard.
      if (view.scale > 1.01) return
      setRoom({ top, height, keyboard: Math.max(0, window.innerHeight - top - height) })
    }
    measure()
    view.addEventListener('resize', measure)
    view.addEventListener('scroll', measure)
    return () => {
      view.removeEventListener('resize', measure)
      view.removeEventListener('scroll', measure)
    }
  }, [])
  return room
}
