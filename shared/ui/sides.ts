import { useReadingDirection } from './useReadingDirection'

export type Side = 'top' | 'bottom' | 'start' | 'end'

/** Floating surfaces are placed by the sides of the screen, the interface by the direction of reading. */
export function usePhysicalSide(side: Side) {
  const isRightToLeft = useReadingDirection() === 'rtl'
  if (side === 'start') return isRightToLeft ? 'right' : 'left'
  if (side === 'end') return isRightToLeft ? 'left' : 'right'
  return side
}
