import type { EventPhoto, SlideshowConfig } from '~/packages/core/events/socialEvents'

type Slide = Pick<EventPhoto, 'id'>

/** How long a photo stays, in seconds. */
export const usualPace = 8

/** Which photo follows on the big screen. `photos` begin with the newest. */
export function nextSlide(
  photos: Slide[],
  shown: string | undefined,
  order: SlideshowConfig['order'],
): string | undefined {
  const others = photos.filter(({ id }) => id !== shown)
  if (order === 'shuffled') return (others[Math.floor(Math.random() * others.length)] ?? photos[0])?.id
  const at = photos.findIndex(({ id }) => id === shown)
  const next = order === 'oldest' ? (at <= 0 ? photos.length : at) - 1 : (at + 1) % photos.length
  return photos[next]?.id
}
