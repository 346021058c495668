import { createContext, useContext } from 'react'
import type { CanvasElement } from '~/modules/create/canvas/document/element'
import { useObservable } from '~/modules/create/canvas/document/observable'
import type { SaveDocument } from '~/modules/create/canvas/saving/saveDocument'
import type { StageView } from '~/modules/create/canvas/stage/stageView'
import type { UploadedMedia } from '~/modules/create/designs/media/uploadMedia'
import { type DesignPermissions, designPermissionsFor } from './designPermissions'
import { elementOperations } from './elementOperations'
import type { OpenDesign } from './openDesign'
import { pageOperations } from './pageOperations'

/** Keeps a chosen file for the design, and says where it is. */
export type StoreMedia = (file: File) => Promise<UploadedMedia | null>

type Surroundings = {
  designId: string
  effectiveWorkspaceId: string
  saveDocument: SaveDocument
  storeMedia: StoreMedia
}

export type CanvasEditor = Surroundings &
  ReturnType<typeof pageOperations> &
  ReturnType<typeof elementOperations> & {
    design: OpenDesign
    view: StageView
    designPermissions: DesignPermissions
    isViewerRole: boolean
    selectElements: OpenDesign['select']
  }

/** The open design as panels and tools see it. It stays the same object for as long as the design is open. */
export const createCanvasEditor = (view: StageView, surroundings: Surroundings): CanvasEditor => ({
  ...surroundings,
  ...pageOperations(view.design),
  ...elementOperations(view),
  view,
  design: view.design,
  designPermissions: designPermissionsFor(!view.design.isReadOnly),
  isViewerRole: view.design.isReadOnly,
  selectElements: view.design.select,
})

export const CanvasEditorContext = createContext<CanvasEditor | undefined>(undefined)

export function useCanvasEditor(): CanvasEditor {
  const editor = useContext(CanvasEditorContext)
  if (!editor) throw new Error('No design is open here')
  return editor
}

export function useEditorState() {
  return useObservable(useCanvasEditor().design.state)
}

/** The page that is open, drawn again with each of its changes. */
export function useCurrentPage() {
  const { store, state } = useCanvasEditor().design
  const { pageId } = useObservable(state)
  useObservable(store.pages)
  return store.page(pageId)
}

/** The chosen elements as they are now. */
export function useSelectedElements(): CanvasElement[] {
  const { store, state } = useCanvasEditor().design
  const { selectedIds } = useObservable(state)
  useObservable(store.pages)
  return selectedIds.flatMap((id) => store.find(id) ?? [])
}
