import type { FeedbackMode, FeedbackPlace } from './supportRequest'

const wanted = 'zorvex:openFeedback'

export type FeedbackOpening = { mode: FeedbackMode; place: FeedbackPlace }

/** Opens the form for reports, ideas and questions over the page in view: about the product, or for the own team. */
export function openFeedback(mode: FeedbackMode = 'feedback', place: FeedbackPlace = 'product'): void {
  window.dispatchEvent(new CustomEvent(wanted, { detail: { mode, place } }))
}

export function onFeedbackWanted(listener: (opening: FeedbackOpening) => void): () => void {
  const hear = (event: Event) => {
    const { mode, place }: { mode?: unknown; place?: unknown } =
      event instanceof CustomEvent ? (event.detail ?? {}) : {}
    listener({
      mode: mode === 'support' || mode === 'feature-request' ? mode : 'feedback',
      place: place === 'team' ? 'team' : 'product',
    })
  }
  window.addEventListener(wanted, hear)
  return () => window.removeEventListener(wanted, hear)
}
