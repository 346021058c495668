import type { UndoManager } from 'yjs'
import type { Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { createObservable } from '~/shared/editor/observable'
import {
  type Beside,
  type EditorHistory,
  type HistoryState,
  type HistoryStep,
  type HistorySteps,
  joinedSpans,
  type Span,
} from './editorHistory'
import { followFields } from './ownFields'

type Step = UndoManager['undoStack'][number]

export type SharedHistory<Content = unknown> = EditorHistory & {
  steps: () => HistorySteps<Content>
  /** What follows is another step, however soon it comes. */
  stopCapturing: () => void
  /** Begins a history within this one, which nobody can go back behind. Gives back how to end it: its steps are forgotten. */
  nest: () => () => void
}

/**
 * The undo of a shared document. It takes back one's own changes, whatever colleagues have written since. Each step has the
 * name that `nameNow` gives while it is made, and the content that `changeNow` tells.
 */
export function createSharedHistory<Content>(
  manager: UndoManager,
  nameNow: () => Text,
  changeNow?: () => Span<Content> & { beside?: Beside },
): SharedHistory<Content> {
  const names = createObservable<HistoryState>({})
  type Made = Omit<HistoryStep<Content>, 'name'> & { name: Text }
  /** The step that is being taken back or done again. */
  let moved: Made | undefined
  const madeOf = (step: Step | undefined): Made | undefined => step?.meta.get('made')
  const wordsOf = (step: Step | undefined) => {
    const name = madeOf(step)?.name
    return name && translations.t(name.key, name.english)
  }
  const follow = () => names.set({ undo: wordsOf(manager.undoStack.at(-1)), redo: wordsOf(manager.redoStack.at(-1)) })
  for (const event of ['stack-item-added', 'stack-item-updated'] as const)
    manager.on(event, ({ stackItem }) => {
      // Changes that follow each other soon are one step, which began before the first of them.
      const [begun, now] = [madeOf(stackItem), changeNow?.()]
      const made: Made = { name: nameNow(), at: Date.now(), before: begun?.before ?? now?.before, after: now?.after }
      if (now) made.spans = joinedSpans(begun?.spans ?? [], { before: now.before, after: now.after })
      made.beside = [...(begun?.beside ?? []), ...(now?.beside ? [now.beside] : [])]
      stackItem.meta.set('made', moved ?? made)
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
      moved = madeOf(step)
      manager[stack] = [step]
      isDone = manager[way]() !== null
    }
    manager.ignoreRemoteMapChanges = false
    moved = undefined
    manager[stack] = steps
    follow()
  }
  const stepOf = (step: Step) => {
    const made = madeOf(step)
    return made ? { ...made, label: made.name, name: wordsOf(step) ?? '' } : []
  }
  return {
    names,
    steps: () => ({ done: manager.undoStack.flatMap(stepOf), undone: manager.redoStack.toReversed().flatMap(stepOf) }),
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
