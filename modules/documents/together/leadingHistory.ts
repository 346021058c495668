import type { EditorHistory } from '~/shared/editor/history/editorHistory'
import { createObservable } from '~/shared/editor/observable'

/** The undo behind the buttons: first that of the text, and once others can write into it, that of one's own words. */
export function createLeadingHistory(first: EditorHistory): EditorHistory & { lead: (next: EditorHistory) => void } {
  let current = first
  let stop = () => {}
  const names = createObservable(first.names.get())
  const lead = (next: EditorHistory) => {
    stop()
    current = next
    const follow = () => names.set(next.names.get())
    follow()
    stop = next.names.subscribe(follow)
  }
  lead(first)
  return { names, lead, undo: () => current.undo(), redo: () => current.redo() }
}
