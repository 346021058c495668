import { Suspense, useEffect, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { installDebugCapture } from './debugCapture'
import { onFeedbackWanted, type FeedbackOpening } from './openFeedback'
import { useShellFeedbackConfig } from './useShellFeedbackConfig'

const FeedbackForm = lazyPart(() => import('./FeedbackForm').then((file) => file.FeedbackForm))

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

function ConfiguredForm(form: FeedbackOpening & { onClose: () => void }) {
  return <FeedbackForm config={useShellFeedbackConfig()} {...form} />
}
