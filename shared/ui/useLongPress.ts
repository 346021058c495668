import { useRef, type MouseEvent, type PointerEvent } from 'react'

const untilChosen = 450

/** Long presses on a touch screen choose, as boxes do for the mouse. The click that follows one is none: ask `hasPressed`. */
export function useLongPress(onPress: () => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const hasPressed = useRef(false)
  const end = () => clearTimeout(timer.current)
  return {
    hasPressed,
    handlers: {
      onPointerDown: (event: PointerEvent) => {
        hasPressed.current = false
        if (event.pointerType === 'mouse') return
        timer.current = setTimeout(() => {
          hasPressed.current = true
          onPress()
        }, untilChosen)
      },
      onPointerUp: end,
      onPointerCancel: end,
      onPointerMove: (event: PointerEvent) => Math.abs(event.movementX) + Math.abs(event.movementY) > 6 && end(),
      onContextMenu: (event: MouseEvent) => hasPressed.current && event.preventDefault(),
    },
  }
}
