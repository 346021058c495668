import type { FeedbackMode } from './supportRequest'

const wanted = 'zorvex:openFeedback'

/** Opens the form for reports, ideas and questions over the page in view. */
export function openFeedback(mode: FeedbackMode = 'feedback'): void {
  window.dispatchEvent(new CustomEvent(wanted, { detail: { mode } }))
}

export function onFeedbackWanted(listener: (mode: FeedbackMode) => void): () => void {
  const hear = (event: Event) => {
    const mode: unknown = event instanceof CustomEvent ? event.detail?.mode : undefined
    listener(mode === 'support' || mode === 'feature-request' ? mode : 'feedback')
  }
  window.addEventListener(wanted, hear)
  return () => window.removeEventListener(wanted, hear)
}
