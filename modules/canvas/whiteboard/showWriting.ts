import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'

/** Smaller letters on the screen cannot be read while they are written. */
const smallest = 10
const narrowest = 640

/** On phones, where a whole board is tiny, whatever is written comes close. Gives back how to stop. */
export function showWriting({ design, view }: CanvasEditor): () => void {
  const { state, store, camera } = design
  let known: string | undefined
  return state.subscribe(() => {
    const { editingId } = state.get()
    if (editingId === known) return
    known = editingId
    const { fontSize = 16 } = store.find(editingId ?? '') ?? {}
    const box = editingId && view.boxes().boxOf(editingId)
    if (box && camera.viewportWidth < narrowest && fontSize * camera.zoom < smallest) view.focus(box)
  })
}
