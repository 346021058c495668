import type { Observable } from '~/shared/editor/observable'

/** The names of the steps that can be taken back and made again; an empty one where a step has no name. */
export type HistoryState = { undo?: string; redo?: string }

/** What buttons and keys ask, whichever history stands behind it: this one, or that of a text framework. */
export type EditorHistory = {
  names: Observable<HistoryState>
  undo: () => void
  redo: () => void
}
