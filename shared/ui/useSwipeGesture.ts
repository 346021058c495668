import { type TouchEvent, useRef } from 'react'

type Direction = 'horizontal' | 'vertical'
type Callbacks = Partial<Record<'onSwipeLeft' | 'onSwipeRight' | 'onSwipeUp' | 'onSwipeDown', () => void>>
type Options = {
  enabled?: boolean
  /** How far a finger has to go, in pixels. */
  threshold?: number
  /** How much further it goes along one axis than along the other. */
  directionRatio?: number
  onDirectionLock?: (direction: Direction) => void
}

/** A finger that moves less has only been laid down. */
const still = 10

/** Handlers for an element that people swipe over with one finger. */
export function useSwipeGesture(
  callbacks: Callbacks,
  { enabled = true, threshold = 50, directionRatio = 1.5, onDirectionLock }: Options = {},
) {
  const gesture = useRef<{ x: number; y: number; direction?: Direction }>(undefined)
  const distance = ({ clientX = 0, clientY = 0 }: Partial<React.Touch>) => {
    const { x, y } = gesture.current ?? { x: clientX, y: clientY }
    return { across: clientX - x, along: clientY - y }
  }
  return {
    onTouchStart({ touches }: TouchEvent) {
      const finger = touches.length === 1 ? touches[0] : undefined
      gesture.current = enabled && finger ? { x: finger.clientX, y: finger.clientY } : undefined
    },
    onTouchMove({ touches }: TouchEvent) {
      const now = gesture.current
      if (!now || now.direction || touches.length !== 1) return
      const { across, along } = distance(touches[0] ?? {})
      const [wide, high] = [Math.abs(across), Math.abs(along)]
      if (Math.max(wide, high) < still) return
      if (wide > high * directionRatio) now.direction = 'horizontal'
      else if (high > wide * directionRatio) now.direction = 'vertical'
      if (now.direction) onDirectionLock?.(now.direction)
    },
    onTouchEnd({ changedTouches }: TouchEvent) {
      const { direction } = gesture.current ?? {}
      const { across, along } = distance(changedTouches[0] ?? {})
      gesture.current = undefined
      const way = direction === 'horizontal' ? across : direction === 'vertical' ? along : 0
      if (Math.abs(way) < threshold) return
      if (direction === 'horizontal') (way > 0 ? callbacks.onSwipeRight : callbacks.onSwipeLeft)?.()
      else (way > 0 ? callbacks.onSwipeDown : callbacks.onSwipeUp)?.()
    },
  }
}
