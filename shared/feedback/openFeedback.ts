import type { FeedbackMode, FeedbackPlace } from './supportRequest'

const wanted = 'zorvex:openFeedback'

export type FeedbackOpening = {
  mode: FeedbackMode
  place: FeedbackPlace
  /** From an editor: a picture of it goes along, and what was open. */
  isOfEditor?: boolean
}

/** Wanted before the form could hear of it: the page has only just opened. */
let waiting: FeedbackOpening | undefined

/** Opens the form for reports, ideas and questions over the page in view: about the product, or for the own team. */
export function openFeedback(
  mode: FeedbackMode = 'feedback',
  place: FeedbackPlace = 'product',
  isOfEditor = false,
): void {
  waiting = { mode, place, isOfEditor }
  window.dispatchEvent(new CustomEvent(wanted, { detail: waiting }))
}

export function onFeedbackWanted(listener: (opening: FeedbackOpening) => void): () => void {
  const hear = (event: Event) => {
    const { mode, place, isOfEditor }: { mode?: unknown; place?: unknown; isOfEditor?: unknown } =
      event instanceof CustomEvent ? (event.detail ?? {}) : {}
    waiting = undefined
    listener({
      mode: mode === 'support' || mode === 'feature-request' ? mode : 'feedback',
      place: place === 'team' ? 'team' : 'product',
      isOfEditor: isOfEditor === true,
    })
  }
  window.addEventListener(wanted, hear)
  if (waiting) openFeedback(waiting.mode, waiting.place, waiting.isOfEditor)
  return () => window.removeEventListener(wanted, hear)
}
