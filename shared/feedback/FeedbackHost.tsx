import { Suspense, useEffect, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { installDebugCapture } from './debugCapture'
import { onFeedbackWanted, type FeedbackOpening } from './openFeedback'

const ConfiguredForm = lazyPart(() => import('./ConfiguredForm').then((file) => file.ConfiguredForm))

installDebugCapture()

/** Keeps what the page logs, and opens the form wherever somebody asks for it. */
export function FeedbackHost() {
  const [opening, setOpening] = useState<FeedbackOpening>()
  useEffect(() => onFeedbackWanted(setOpening), [])
  if (!opening) return null
  return (
    <Suspense fallback={null}>
      <ConfiguredForm {...opening} onClose={() => setOpening(undefined)} />
    </Suspense>
  )
}
