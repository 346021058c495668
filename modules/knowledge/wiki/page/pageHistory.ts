import { createObservable } from '~/shared/editor/observable'
import type { BlockOperation } from './blockOperations'

/** What a step did, by which its name and its icon are found. */
export type StepName =
  | 'Writing'
  | 'Normal'
  | 'Heading 1'
  | 'Heading 2'
  | 'Heading 3'
  | 'Bulleted list'
  | 'Numbered list'
  | 'Checklist'
  | 'Quote'
  | 'Call-out'
  | 'Code block'
  | 'Bold'
  | 'Italic'
  | 'Underline'
  | 'Strikethrough'
  | 'Inline code'
  | 'Link'
  | 'Link removed'
  | 'Mention'
  | 'New block'
  | 'Deleted'
  | 'Moved'
  | 'Joined'
  | 'Split'
  | 'Pasted'
  | 'Table'
  | 'Database'
  | 'Checked'

export type HistoryEntry = { operation: BlockOperation; description: StepName }
export type HistoryState = { done: HistoryEntry[]; undone: HistoryEntry[] }

/** What is written until a pause of this length is one step. */
const pause = 600
const most = 300

/** The steps of an open page, the latest last. What was undone waits the other way round, until something new is done. */
export function createPageHistory(now: () => number = Date.now) {
  const state = createObservable<HistoryState>({ done: [], undone: [] })
  /** When the last step was written on, as long as more of it may follow. */
  let writtenAt = -Infinity

  return {
    state,
    record(operation: BlockOperation, description: StepName): void {
      const { done } = state.get()
      const last = done.at(-1)
      const isWriting = description === 'Writing'
      const goesOn =
        isWriting &&
        now() - writtenAt < pause &&
        last?.description === 'Writing' &&
        last.operation.type === 'update_block' &&
        operation.type === 'update_block' &&
        last.operation.blockId === operation.blockId
      writtenAt = isWriting ? now() : -Infinity
      const entry =
        goesOn && last.operation.type === 'update_block' && operation.type === 'update_block'
          ? { description, operation: { ...last.operation, newContent: operation.newContent } }
          : { description, operation }
      state.set({ done: [...(goesOn ? done.slice(0, -1) : done), entry].slice(-most), undone: [] })
    },
    /** The steps from `index` on, the oldest first, which are now undone. */
    takeBack(index: number): HistoryEntry[] {
      const { done, undone } = state.get()
      const taken = done.slice(index)
      writtenAt = -Infinity
      state.set({ done: done.slice(0, index), undone: [...undone, ...taken.toReversed()] })
      return taken
    },
    /** The undone steps up to the one at `index` of `undone`, the oldest first, which are now done again. */
    bringBack(index: number): HistoryEntry[] {
      const { done, undone } = state.get()
      const brought = undone.slice(index).toReversed()
      state.set({ done: [...done, ...brought], undone: undone.slice(0, index) })
      return brought
    },
  }
}
