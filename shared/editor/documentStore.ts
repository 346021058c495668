import type { Text } from '~/packages/core/text'
import { createObservable, type Observable } from './observable'

/**
 * Who made a change. What the person and a template do for them can be undone and waits to be saved; a colleague's work is
 * theirs to undo and to save.
 */
export type ChangeSource = 'person' | 'template' | 'colleague' | 'undo' | 'opening'

/** Whether this page has to save it. */
export const isToSave = (from: ChangeSource): boolean => from !== 'opening' && from !== 'colleague'

export const isOwnWork = (from: ChangeSource): boolean => from === 'person' || from === 'template'

/** What a command returns: the actions, and the words for them in "Undo …". */
export type Change<Action> = { label: Text; actions: Action[] }

export type ChangeEvent<Content> = { from: ChangeSource; label: Text; before: Content; after: Content }

type Listener<Content> = (event: ChangeEvent<Content>) => void

export type DocumentStore<Content, Action> = {
  content: Observable<Content>
  /** The only way to write. Says whether anything changed. */
  applyChange: (change: Change<Action>, from: ChangeSource) => boolean
  onChange: (listener: Listener<Content>) => () => void
}

type Rules<Content, Action> = {
  /** What actions make of the content, with all that follows from them; the same record where they change nothing. */
  reduce: (content: Content, actions: Action[]) => Content
  /** Whether the person may do this. */
  mayChange?: (change: Change<Action>) => boolean
  /** Renews what was derived from the content, before anybody is told of the change. */
  prepare?: (before: Content, after: Content) => void
}

/** The open document: plain data outside of React, changed nowhere but in `applyChange`. */
export function createDocumentStore<Content, Action>(
  opened: Content,
  { reduce, mayChange = () => true, prepare }: Rules<Content, Action>,
): DocumentStore<Content, Action> {
  const content = createObservable(opened)
  const listeners = new Set<Listener<Content>>()
  return {
    content,
    applyChange(change, from) {
      if (isOwnWork(from) && !mayChange(change)) return false
      const before = content.get()
      const after = reduce(before, change.actions)
      if (after === before) return false
      prepare?.(before, after)
      content.set(after)
      for (const listener of listeners) listener({ from, label: change.label, before, after })
      return true
    },
    onChange(listener) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
  }
}
