import { useEffect, useEffectEvent, useState } from 'react'
import type { EventPhoto, SlideshowConfig } from '~/packages/core/events/socialEvents'
import { nextSlide, usualPace } from './nextSlide'

/** The photo that fills the big screen: a new one at once, in between the others in their order and pace. */
export function useSlides(photos: EventPhoto[], { order = 'newest', seconds = usualPace }: SlideshowConfig) {
  const newest = photos[0]?.id
  const [slide, setSlide] = useState({ newest, shown: newest })
  if (slide.newest !== newest) setSlide({ newest, shown: newest })
  // One that was removed leaves the screen, too.
  const shown = photos.find(({ id }) => id === slide.shown) ?? photos[0]
  const shownId = shown?.id
  const goOn = useEffectEvent(() => setSlide((before) => ({ ...before, shown: nextSlide(photos, shownId, order) })))
  useEffect(() => {
    if (!shownId) return
    const timer = setTimeout(() => goOn(), Math.max(3, seconds) * 1000)
    return () => clearTimeout(timer)
  }, [shownId, seconds])
  return shown
}
