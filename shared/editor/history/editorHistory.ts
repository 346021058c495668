import type { Observable } from '~/shared/editor/observable'

/** The names of the steps that can be taken back and made again; an empty one where a step has no name. */
export type HistoryState = { undo?: string; redo?: string }

/** What buttons and keys ask, whichever history stands behind it: this one, or that of a text framework. */
export type EditorHistory = {
  names: Observable<HistoryState>
  undo: () => void
  redo: () => void
}

/** One step of the work, with the content before and after it where the history knows it. */
export type HistoryStep<Content> = { name: string; at: number; before?: Content; after?: Content }

/** In the order of the work: those that were taken back follow on those that are done. */
export type HistorySteps<Content> = { done: HistoryStep<Content>[]; undone: HistoryStep<Content>[] }
