import { useEffect, useState } from 'react'
import type { Level } from '~/modules/canvas/commands/arrange'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { SelectionActions } from '~/modules/canvas/editor/selectionActions'
import type { DesignState } from '~/shared/editor/bridge/bridgeState'
import { useAppBridgeState } from '~/shared/editor/bridge/useAppBridgeState'
import { createObservable } from '~/shared/editor/observable'

const levels: Record<'up' | 'down' | 'top' | 'bottom', Level> = {
  up: 'forward',
  down: 'backward',
  top: 'front',
  bottom: 'back',
}

/** The actions come from the editor: it has them, and would have to fetch them apart if they were imported here, too. */
type Lent = { editor: CanvasEditor; actions: SelectionActions }

/** The open design in the words of applications that show it within themselves. */
function designStateOf({ editor, actions }: Lent, name: () => string): DesignState {
  const { design, designId } = editor
  const { store, state, camera } = design
  const openPage = () => store.page(state.get().pageId)
  const withChosen = (ids: string[], act: () => void) => {
    design.select(ids)
    act()
  }
  return {
    getElements: () => openPage()?.elements ?? [],
    updateElement: (id, updates) => void editor.guardedUpdateElement(id, updates),
    addElement: (type, properties) => editor.guardedAddElement(type, properties),
    getSelectedIds: () => state.get().selectedIds,
    deleteElements: (ids) => void editor.guardedDeleteElements(ids),
    duplicateElements: (ids) => withChosen(ids, actions.duplicate),
    groupElements: (ids) => withChosen(ids, actions.group),
    ungroupElements: (ids) => withChosen([ids].flat(), actions.ungroup),
    moveLayer(id, way) {
      const { selectedIds, enteredId } = state.get()
      withChosen([id], () => actions.arrange(levels[way]))
      design.select(selectedIds, enteredId)
    },
    toggleLock: (id) => editor.guardedToggleLock(id),
    undo: design.undo,
    redo: design.redo,
    canUndo: () => design.history.get().undo !== undefined,
    canRedo: () => design.history.get().redo !== undefined,
    getZoom: () => Math.round(camera.zoom * 100),
    setZoom: (percent) => camera.zoomTo(percent / 100),
    save: () => editor.saveDocument('manual'),
    selectPage: (pageId) => {
      if (store.page(pageId)) editor.handleSelectPage(pageId)
    },
    selectElements: (ids) => design.select(ids.filter(store.find)),
    getCurrentPageId: () => state.get().pageId,
    getCanvasWidth: () => openPage()?.width ?? 0,
    getCanvasHeight: () => openPage()?.height ?? 0,
    getPages: () =>
      store.pages.get().map(({ id, name: called, width, height }) => ({ id, name: called, width, height })),
    addPage(pageId) {
      if (pageId && store.page(pageId)) editor.handleSelectPage(pageId)
      editor.handleAddPage()
    },
    duplicatePage: editor.handleDuplicatePage,
    deletePage: editor.handleDeletePage,
    getDesignId: () => designId,
    getDesignName: name,
    getPermissions() {
      const known = Object.entries(design.permissions.get())
      return Object.fromEntries(known.filter((entry): entry is [string, boolean] => typeof entry[1] === 'boolean'))
    },
  }
}

/** Lends the open design to the application around it. */
export function DesignBridge({ name, ...lent }: Lent & { name: string }) {
  const [called] = useState(() => createObservable(name))
  useEffect(() => called.set(name), [called, name])
  const [state] = useState(() => designStateOf(lent, called.get))
  useAppBridgeState(state, lent.editor.design.store.onChange)
  return null
}
