import { useCanvasEditor } from './CanvasEditorContext'

/** Goes to an element, also on another page, and brings it into view. */
export function useGoTo() {
  const { design, view } = useCanvasEditor()
  return ({ pageId, elementId }: { pageId: string; elementId: string }) => {
    const { store, state, camera } = design
    if (state.get().editingId) design.commitInteraction()
    const isElsewhere = state.get().pageId !== pageId
    design.update({ pageId, selectedIds: [elementId], enteredId: store.find(elementId)?.parentId, tool: 'select' })
    const { x = 0, y = 0, width = 0, height = 0, parentId } = store.find(elementId) ?? {}
    const seen = camera.worldInView()
    const isSeen = x >= seen.x && y >= seen.y && x + width <= seen.x + seen.width && y + height <= seen.y + seen.height
    if (!isElsewhere && !isSeen && !parentId) view.focus({ x, y, width, height })
  }
}
