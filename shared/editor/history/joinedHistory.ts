import { createObservable } from '~/shared/editor/observable'
import type { EditorHistory, HistoryState } from './editorHistory'

/** Two histories behind the same buttons: what was done before colleagues came is taken back after all since. */
export function createJoinedHistory(
  older: EditorHistory,
): EditorHistory & { goOnWith: (newer: EditorHistory) => void } {
  const names = createObservable<HistoryState>(older.names.get())
  let newer: EditorHistory | undefined
  const follow = () => {
    const [first, then] = [older.names.get(), newer?.names.get()]
    names.set({ undo: then?.undo ?? first.undo, redo: first.redo ?? then?.redo })
  }
  older.names.subscribe(follow)
  return {
    names,
    undo: () => (newer?.names.get().undo === undefined ? older : newer).undo(),
    redo: () => (newer && older.names.get().redo === undefined ? newer : older).redo(),
    goOnWith(next) {
      newer = next
      next.names.subscribe(follow)
      follow()
    },
  }
}
