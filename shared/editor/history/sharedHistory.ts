import type { UndoManager } from 'yjs'
import type { Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { createObservable } from '~/shared/editor/observable'
import type { EditorHistory, HistoryState } from './editorHistory'
import { followFields } from './ownFields'

export type SharedHistory = EditorHistory & {
  /** What follows is another step, however soon it comes. */
  stopCapturing: () => void
  /** Begins a history within this one, which nobody can go back behind. Gives back how to end it: its steps are forgotten. */
  nest: () => () => void
}

/**
 * The undo of a shared document. It takes back one's own changes, whatever colleagues have written since. Each step has the
 * name that `nameNow` gives while it is made.
 */
export function createSharedHistory(manager: UndoManager, nameNow: () => Text): SharedHistory {
  const names = createObservable<HistoryState>({})
  /** Of the step that is being taken back or done again. */
  let moved: Text | undefined
  const nameOf = (step: UndoManager['undoStack'][number] | undefined): Text | undefined => step?.meta.get('name')
  const wordsOf = (step: UndoManager['undoStack'][number] | undefined) => {
    const name = nameOf(step)
    return name && translations.t(name.key, name.english)
  }
  const follow = () => names.set({ undo: wordsOf(manager.undoStack.at(-1)), redo: wordsOf(manager.redoStack.at(-1)) })
  for (const event of ['stack-item-added', 'stack-item-updated'] as const)
    manager.on(event, ({ stackItem }) => {
      stackItem.meta.set('name', moved ?? nameNow())
      follow()
    })
  manager.on('stack-item-popped', follow)
  manager.on('stack-cleared', follow)
  const prepare = followFields(manager)
  /** Moves the last step that still changes something. Each is prepared for what the document holds now. */
  const move = (way: 'undo' | 'redo') => {
    const stack = `${way}Stack` as const
    const steps = manager[stack]
    manager.ignoreRemoteMapChanges = true
    for (let isDone = false, step = steps.pop(); step && !isDone; step = isDone ? undefined : steps.pop()) {
      prepare(step)
      moved = nameOf(step)
      manager[stack] = [step]
      isDone = manager[way]() !== null
    }
    manager.ignoreRemoteMapChanges = false
    moved = undefined
    manager[stack] = steps
    follow()
  }
  return {
    names,
    undo: () => move('undo'),
    redo: () => move('redo'),
    stopCapturing: () => manager.stopCapturing(),
    nest() {
      const outer = manager.undoStack
      const begin = (steps: typeof outer) => {
        manager.stopCapturing()
        manager.undoStack = steps
        manager.redoStack = []
        follow()
      }
      begin([])
      return () => {
        manager.clear()
        begin(outer)
      }
    },
  }
}
