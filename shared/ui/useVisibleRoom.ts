import { type CSSProperties, useEffect, useState } from 'react'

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

/** Fills that part with something of its own, beside the bars of the phone. The lower one lies under an open keyboard. */
export const filledRoom = ({ top, height, keyboard }: ReturnType<typeof useVisibleRoom>): CSSProperties => ({
  top: `calc(${top}px + var(--inset-top, 0px))`,
  height: `calc(${height}px - var(--inset-top, 0px) - ${keyboard > 0 ? '0px' : 'var(--inset-bottom, 0px)'})`,
})
