import type { Editor, NodeViewRenderer } from '@tiptap/core'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import { drawnElement } from './drawnElement'

/** More than any screen shows at once, in positions. */
const firstLook = 10_000

/** Editors that have drawn only the beginning of their text. */
const begun = new WeakSet<Editor>()

const drawWhole = drawnElement('section')

export const drawSection: NodeViewRenderer = (props) => {
  const drawn = drawWhole(props)
  const isLater = begun.has(props.editor) && (props.getPos() ?? 0) > firstLook
  return isLater ? { dom: drawn.dom } : drawn
}

/** Draws what `mountBeginning` has left out. */
export function drawRest(editor: Editor): void {
  if (!begun.delete(editor)) return
  const { doc } = editor.state
  const left: Decoration[] = []
  doc.forEach((piece, at) => {
    if (piece.type.name === 'section' && at > firstLook) left.push(Decoration.node(at, at + piece.nodeSize, {}))
  })
  // A piece without a place for its text is drawn anew as soon as anything else is to be seen of it.
  editor.view.setProps({ decorations: () => DecorationSet.create(doc, left) })
  editor.view.setProps({ decorations: undefined })
}

/**
 * Shows a text, at first only its beginning: one reads that before the rest is drawn. The text itself is whole from the start,
 * for all that reads or changes it.
 */
export function mountBeginning(editor: Editor, place: HTMLElement): () => void {
  begun.add(editor)
  editor.mount(place)
  const frame = requestAnimationFrame(() => setTimeout(() => drawRest(editor)))
  return () => {
    cancelAnimationFrame(frame)
    begun.delete(editor)
    editor.unmount()
  }
}
