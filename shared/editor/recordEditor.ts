import type { Text } from '~/packages/core/text'
import { createDocumentStore } from './documentStore'
import { createStepHistory } from './history/stepHistory'
import { createPersistence } from './saving/persistence'
import { createSaveDocument } from './saving/saveDocument'

/** The values that differ, or nothing. */
export function changedValues<Content extends object>(from: Content, to: Content): Partial<Content> | undefined {
  const changed = Object.entries(to).filter(([key, value]) => value !== from[key as keyof Content])
  return changed.length > 0 ? (Object.fromEntries(changed) as Partial<Content>) : undefined
}

/**
 * An open record whose values are changed one by one, with undo. `save` stores what has changed: false where it may not
 * be stored from here any more.
 */
export function openRecordEditor<Content extends object>(first: Content, save: () => Promise<boolean>) {
  const store = createDocumentStore<Content, Partial<Content>>(first, {
    reduce: (content, changes) => changes.reduce<Content>((all, change) => ({ ...all, ...change }), content),
  })
  const history = createStepHistory(store, {
    between: (from, to) => [changedValues(from, to)].filter((changes) => changes !== undefined),
  })
  const persistence = createPersistence()
  store.onChange(() => persistence.markDirty())
  return {
    content: store.content,
    onChange: store.onChange,
    history,
    persistence,
    saveDocument: createSaveDocument({ persistence, commitInteraction: () => undefined, performSave: save }),
    change: (label: Text, values: Partial<Content>) => void store.applyChange({ label, actions: [values] }, 'person'),
    /** For a text field: all that is typed until it is left can be taken back in one step. */
    typing: { onFocus: history.suppressHistory, onBlur: history.resumeHistory },
  }
}

export type RecordEditor = Pick<ReturnType<typeof openRecordEditor>, 'persistence' | 'saveDocument'>
