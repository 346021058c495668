const askWanted = 'zorvex:openAsk'
const learningWanted = 'zorvex:openLearningCentre'

export type LearningTab = 'start' | 'guides' | 'new'

/** Opens the help with a question, or with an empty field. `source` names the place, for figures of use. */
export function openAsk(wish: { query?: string; source?: string } = {}): void {
  window.dispatchEvent(new CustomEvent(askWanted, { detail: wish }))
}

export function openLearningCentre(wish: { tab?: LearningTab; source?: string } = {}): void {
  window.dispatchEvent(new CustomEvent(learningWanted, { detail: wish }))
}

const textOf = (event: Event, name: string): string | undefined => {
  const value: unknown = event instanceof CustomEvent ? event.detail?.[name] : undefined
  return typeof value === 'string' ? value : undefined
}

const tabs: LearningTab[] = ['start', 'guides', 'new']

/** Hears both wishes, whoever has them. Answers how to stop. */
export function onHelpWanted(listener: {
  ask: (query: string, source: string) => void
  learn: (tab: LearningTab, source: string) => void
}): () => void {
  const ask = (event: Event) => listener.ask(textOf(event, 'query') ?? '', textOf(event, 'source') || 'unknown')
  const learn = (event: Event) => {
    const tab = tabs.find((known) => known === textOf(event, 'tab')) ?? 'start'
    listener.learn(tab, textOf(event, 'source') || 'unknown')
  }
  window.addEventListener(askWanted, ask)
  window.addEventListener(learningWanted, learn)
  return () => {
    window.removeEventListener(askWanted, ask)
    window.removeEventListener(learningWanted, learn)
  }
}

type TourListener = (tourId: string, isAgain: boolean) => void
const tourListeners = new Set<TourListener>()
/** Wanted before anybody heard it: what shows tours comes a moment after the page. */
let unheard: Parameters<TourListener> | undefined

function wantTour(...wish: Parameters<TourListener>): void {
  if (tourListeners.size === 0) unheard = wish
  for (const listener of tourListeners) listener(...wish)
}

/** Shows a tour to whoever has not seen it yet. The others find it in the help. */
export const showTourOnce = (tourId: string): void => wantTour(tourId, false)

/** Shows a tour to whoever asks for it, also again. */
export const showTour = (tourId: string): void => wantTour(tourId, true)

export function onTourWanted(listener: TourListener): () => void {
  tourListeners.add(listener)
  if (unheard) listener(...unheard)
  unheard = undefined
  return () => void tourListeners.delete(listener)
}
