import { createContext, useContext, useSyncExternalStore } from 'react'
import { type Observable, useObservable, usePart } from '~/shared/editor/observable'
import type { SharedDocument } from '~/shared/editor/together/sharedDocument'
import type { StoreMedia } from '~/modules/canvas/import/finishPages'
import { createFileImport } from '~/modules/canvas/import/fileImport'
import type { SaveDocument } from '~/shared/editor/saving/saveDocument'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { templateInsertion } from '~/modules/canvas/whiteboard/insertTemplate'
import type { DesignMetadata } from '~/shared/drawing/stored/design'
import { openCanvas } from '~/shared/drawing/stored/pagesOf'
import { colorOperations } from './colorOperations'
import { elementOperations } from './elementOperations'
import type { PanelTab } from './editorState'
import { pageOperations } from './pageOperations'
import type { ProjectType } from '~/shared/drawing/permissions/atomicPermission'
import type { DesignPermissions } from '~/shared/drawing/permissions/designPermissions'
import { createSelectedElements } from './selectedElements'
import { templateOperations } from './templateOperations'

type Surroundings = {
  designId: string
  effectiveWorkspaceId: string
  productMode?: string
  /** Where the design lies among the projects. */
  folderId?: string | null
  /** Was let in to this one design, and decides nothing about who else is. */
  isGuest: boolean
  /** Somebody who signed in, and whom others know. */
  hasAccount: boolean
  /** Whether files of the design are offered at all. */
  offersExport: boolean
  /** As the design was opened. */
  hydratedDesignMetadata: DesignMetadata
  saveDocument: SaveDocument
  /** A new design is stored with its first change. */
  isStored: Observable<boolean>
  /** Before something that belongs to a stored design, such as a comment. Fails where it could not be stored. */
  beStored: () => Promise<void>
  /** Saves the design and its picture, by which others judge it. */
  keepPicture: () => Promise<void>
  storeMedia: StoreMedia
  /** What is written together with colleagues, while somebody else has the design open. */
  together: Observable<SharedDocument | undefined>
}

export type CanvasEditor = ReturnType<typeof createCanvasEditor>

/**
 * The open design as panels and tools see it. It stays the same object for as long as the design is open, and all that it
 * does begins with the design as it is at that moment.
 */
export function createCanvasEditor(view: StageView, surroundings: Surroundings) {
  const { design } = view
  const { saveDocument, storeMedia } = surroundings
  const pages = pageOperations(design)
  const isWhiteboard = surroundings.productMode === 'whiteboard'
  const isOpenCanvas = surroundings.productMode === openCanvas
  return {
    ...surroundings,
    ...pages,
    ...elementOperations(view, isOpenCanvas),
    ...colorOperations(design),
    ...templateOperations(design, pages.handleSelectPage),
    ...templateInsertion(view, surroundings.designId),
    ...createFileImport(design, storeMedia, pages.handleSelectPage),
    view,
    design,
    isViewerRole: design.isReadOnly,
    isWhiteboard,
    /** Frames lie on one page without an edge, with the tools of every other design. */
    isOpenCanvas,
    /** There is one page, and nothing of it to set. */
    isEndless: isWhiteboard || isOpenCanvas,
    get isCollaborative(): boolean {
      return surroundings.together.get() !== undefined
    },
    get designPermissions(): DesignPermissions {
      return design.permissions.get()
    },
    get effectiveProjectType(): ProjectType {
      return design.viewMode.get() ?? design.projectType
    },
    selected: createSelectedElements(design.store, design.state),
    selectElements: design.select,
    suppressHistory: design.suppressHistory,
    resumeHistory: design.resumeHistory,
    forceCommitHistory: design.forceCommitHistory,
    performSave: (isAutosave: boolean) => saveDocument(isAutosave ? 'autosave' : 'manual'),
    setLeftPanelTab: (panel: PanelTab) => design.update({ panel }),
    onFocusSection: ({ x, y, w, h }: { x: number; y: number; w: number; h: number }) =>
      view.focus({ x, y, width: w, height: h }),
  }
}

export const CanvasEditorContext = createContext<CanvasEditor | undefined>(undefined)

/** Draws again when the person may do something else, as the author of a template can see it with other eyes. */
export function useCanvasEditor(): CanvasEditor {
  const editor = useContext(CanvasEditorContext)
  if (!editor) throw new Error('No design is open here')
  useObservable(editor.design.permissions)
  return editor
}

export function useEditorState() {
  return useObservable(useCanvasEditor().design.state)
}

/** What there is to show of the open design, drawn again with each of its changes. */
export function useCanvasEditorState() {
  const { store, state, metadata } = useCanvasEditor().design
  const pages = useObservable(store.pages)
  const { pageId: currentPageId, selectedIds } = useObservable(state)
  const currentPage = store.page(currentPageId)
  return {
    pages,
    currentPageId,
    currentPage,
    elements: currentPage?.elements ?? [],
    canvasWidth: currentPage?.width ?? 0,
    canvasHeight: currentPage?.height ?? 0,
    selectedIds,
    selectedElements: selectedIds.flatMap((id) => store.find(id) ?? []),
    designMetadataLocal: useObservable(metadata),
  }
}

export const useCurrentPage = () => useCanvasEditorState().currentPage

/** The open page for questions about rights: drawn again when these change, not with each letter. */
export function useRuledPage() {
  const { store, state } = useCanvasEditor().design
  const id = usePart(state, ({ pageId }) => pageId)
  return { id, permissions: usePart(store.pages, () => store.page(id)?.permissions) }
}

/** As panels show them: the same list while they are only moved. */
export function useSelectedElements() {
  const { selected } = useCanvasEditor()
  return useSyncExternalStore(selected.subscribe, selected.get)
}

/** Where they lie now. */
export function usePlacedElements() {
  const { selected } = useCanvasEditor()
  return useSyncExternalStore(selected.subscribe, selected.getPlaced)
}
