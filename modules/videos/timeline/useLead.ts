import { useMatchMedia } from '~/shared/ui/useMatchMedia'

const namesWidth = 132

/**
 * The room before the beginning of the film, in pixels. On phones the playhead stands still in the middle and the tracks
 * move, so half of the width lies before it; elsewhere the names of the tracks stand there.
 */
export function useLead(): { lead: number; isPhone: boolean } {
  const isPhone = !useMatchMedia('(min-width: 48rem)')
  return { lead: isPhone ? Math.round(window.innerWidth / 2) : namesWidth, isPhone }
}
