import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { Tool } from '~/modules/canvas/editor/editorState'
import type { EditorKey } from '~/shared/editor/frame/useEditorKeys'
import { createNextNote } from './nextNote'

/** These stay when they are chosen once more: there is nothing to go back to. */
const staying = new Set<Tool>(['select', 'pan'])

/** The tool that a second choice of the same one leads to: it is let go. */
export const toolAfter = (current: Tool, chosen: Tool): Tool =>
  current === chosen && !staying.has(chosen) ? 'select' : chosen

/** What only a whiteboard has. */
export function whiteboardKeys(editor: CanvasEditor): EditorKey[] {
  const { design, view } = editor
  const isNext = ({ key, ctrlKey, metaKey }: KeyboardEvent) => key === 'Enter' && (ctrlKey || metaKey)
  // On some keyboards it lies above a number, and takes Shift.
  const isSlash = ({ key, ctrlKey, metaKey }: KeyboardEvent) => key === '/' && !ctrlKey && !metaKey
  return [
    // Also while the note before is being written.
    { keys: isNext, run: () => createNextNote(editor), isAlways: true },
    { keys: isSlash, run: () => (design.isReadOnly ? false : design.update({ isInserting: true })) },
    { keys: 'F', run: view.fit },
  ]
}
