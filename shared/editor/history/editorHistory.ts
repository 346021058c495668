import type { Text } from '~/packages/core/text'
import type { Observable } from '~/shared/editor/observable'

/** The names of the steps that can be taken back and made again; an empty one where a step has no name. */
export type HistoryState = { undo?: string; redo?: string }

/** What buttons and keys ask, whichever history stands behind it: this one, or that of a text framework. */
export type EditorHistory = {
  names: Observable<HistoryState>
  undo: () => void
  redo: () => void
}

/** How to take something back that is no content, and to do it again. */
export type Beside = { undo: () => void; redo: () => void }

/** A piece of one's own work, between what colleagues did. */
export type Span<Content> = { before: Content; after: Content }

/** One step of the work, with the content before and after it where the history knows it. */
export type HistoryStep<Content> = {
  name: string
  label?: Text
  at: number
  before?: Content
  after?: Content
  spans?: Span<Content>[]
  beside?: Beside[]
}

/** Two pieces are one where nothing happened in between. */
export function joinedSpans<Content>(spans: Span<Content>[], next: Span<Content>): Span<Content>[] {
  const last = spans.at(-1)
  return last?.after === next.before ? [...spans.slice(0, -1), { ...last, after: next.after }] : [...spans, next]
}

/** In the order of the work: those that were taken back follow on those that are done. */
export type HistorySteps<Content> = { done: HistoryStep<Content>[]; undone: HistoryStep<Content>[] }
