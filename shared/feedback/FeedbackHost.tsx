import { Suspense, useEffect, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { installDebugCapture } from './debugCapture'
import { onFeedbackWanted } from './openFeedback'
import type { FeedbackMode } from './supportRequest'
import { useShellFeedbackConfig } from './useShellFeedbackConfig'

const FeedbackForm = lazyPart(() => import('./FeedbackForm').then((file) => file.FeedbackForm))

installDebugCapture()

/** Keeps what the page logs, and opens the form wherever somebody asks for it. */
export function FeedbackHost() {
  const [mode, setMode] = useState<FeedbackMode>()
  useEffect(() => onFeedbackWanted(setMode), [])
  if (!mode) return null
  return (
    <Suspense fallback={null}>
      <ConfiguredForm mode={mode} onClose={() => setMode(undefined)} />
    </Suspense>
  )
}

function ConfiguredForm(form: { mode: FeedbackMode; onClose: () => void }) {
  return <FeedbackForm config={useShellFeedbackConfig()} {...form} />
}
