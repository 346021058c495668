import { memo, use } from 'react'
import { translations } from '~/packages/core/translations'

/**
 * Stands behind a part that was fetched, within the same `Suspense`. What the part has drawn by then named the texts that it lacks:
 * both appear once these are here. It is drawn that once, so that nothing disappears again for texts of something else.
 */
export const AwaitedTexts = memo(function AwaitedTexts() {
  const arrival = translations.arriving?.()
  if (arrival) use(arrival)
  return null
})
