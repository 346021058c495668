import type { Editor } from 'grapesjs'
import type { CanvasElement, ElementPatch, ElementType } from '~/shared/drawing/page/element'

/** What an open design lends to the application around it. */
export type DesignState = {
  getElements: () => CanvasElement[]
  updateElement: (id: string, updates: ElementPatch) => void
  addElement: (type: ElementType, properties: ElementPatch) => CanvasElement | undefined
  getSelectedIds: () => string[]
  deleteElements: (ids: string[]) => void
  duplicateElements: (ids: string[]) => void
  groupElements: (ids: string[]) => void
  ungroupElements: (ids: string | string[]) => void
  moveLayer: (id: string, way: 'up' | 'down' | 'top' | 'bottom') => void
  toggleLock: (id: string) => void
  undo: () => void
  redo: () => void
  canUndo: () => boolean
  canRedo: () => boolean
  /** In percent. */
  getZoom: () => number
  setZoom: (percent: number) => void
  save: () => unknown
  selectPage: (pageId: string) => void
  selectElements: (ids: string[]) => void
  getCurrentPageId: () => string
  getCanvasWidth: () => number
  getCanvasHeight: () => number
  getPages: () => { id: string; name?: string; width: number; height: number }[]
  /** After the named page, else after the open one. */
  addPage: (pageId?: string) => void
  duplicatePage: (pageId: string) => void
  deletePage: (pageId: string) => void
  getDesignId: () => string
  getDesignName: () => string
  /** What the person may do, by the names of the permissions. */
  getPermissions: () => Record<string, boolean>
}

/** What an open website lends. Each member is read when it is asked for. */
export type WebsiteState = {
  readonly _gjsEditor: Editor | null
  readonly _save: () => unknown
  readonly _designId: string
  readonly _designName: string
  /** Adds a block as the panel does. */
  readonly _addBlock: (id: string) => void
  /** Knows of more than the builder does. */
  readonly _history: { undo: () => void; redo: () => void }
}

export type BridgeState = DesignState | WebsiteState

export const isWebsite = (state: BridgeState | null): state is WebsiteState => state !== null && '_gjsEditor' in state
