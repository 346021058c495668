import { useMatchMedia } from '~/shared/ui/useMatchMedia'

/** How many tiles stand beside each other: two on phones, three on tablets, four at a desk. */
export function useResponsiveColumnCount(): 2 | 3 | 4 {
  const isNarrow = useMatchMedia('(max-width: 767px)')
  const isMedium = useMatchMedia('(min-width: 768px) and (max-width: 1279px)')
  return isNarrow ? 2 : isMedium ? 3 : 4
}
