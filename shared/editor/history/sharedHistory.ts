import type { UndoManager } from 'yjs'
import type { Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { createObservable } from '~/shared/editor/observable'
import type { EditorHistory, HistoryState } from './editorHistory'

export type SharedHistory = EditorHistory & {
  /** What follows is another step, however soon it comes. */
  stopCapturing: () => void
}

/** The undo of a shared document. It takes back one's own changes, whatever colleagues have written since. */
export function createSharedHistory(manager: UndoManager, name: Text): SharedHistory {
  const names = createObservable<HistoryState>({})
  const follow = () => {
    const words = translations.t(name.key, name.english)
    names.set({ undo: manager.canUndo() ? words : undefined, redo: manager.canRedo() ? words : undefined })
  }
  for (const event of ['stack-item-added', 'stack-item-popped', 'stack-cleared'] as const) manager.on(event, follow)
  return {
    names,
    undo: () => void manager.undo(),
    redo: () => void manager.redo(),
    stopCapturing: () => manager.stopCapturing(),
  }
}
