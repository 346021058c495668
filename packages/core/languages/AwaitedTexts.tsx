import { use, useEffect, useState } from 'react'
import { translations } from '~/packages/core/translations'

/**
 * Stands behind a part that was fetched, within the same `Suspense`. What the part has drawn by then named the texts that it lacks:
 * both appear once these are here.
 */
export function AwaitedTexts() {
  const [isShown, setShown] = useState(false)
  useEffect(() => setShown(true), [])
  const arrival = isShown ? undefined : translations.arriving?.()
  if (arrival) use(arrival)
  return null
}
