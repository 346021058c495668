import { createObservable } from '~/shared/editor/observable'

/** Whether the languages of "AI Assist" are open, which other places open, too. */
export const translateMenu = createObservable(false)
