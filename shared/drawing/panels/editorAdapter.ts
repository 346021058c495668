import { createContext, useContext } from 'react'

/** An element as a panel knows it, whatever its editor keeps of it. */
export type SelectedElementRef = {
  id: string
  /** Its kind, "image" for pictures. */
  type: string
  /** In lower case, where the editor works on markup. */
  tagName?: string
}

type Size = { width?: number; height?: number }

/** Where something new goes, as `placeNow` of the editor has said it. Without one it goes where the person is then. */
type Placed = { place?: unknown }

export type AddedImage = Size &
  Placed & {
    storageKey?: string
    /** Beside what is selected, not in its place. */
    insertAsNew?: boolean
  }

export type AddedVideo = Size &
  Placed & {
    /** In place of the address. */
    youtubeVideoId?: string
    title?: string
    thumbnailUrl?: string
    thumbnailStorageKey?: string
    storageKey?: string
    duration?: number
  }

/** What a text goes on following: a saved text of the brand, or a fact about the company. */
export type TextSource = { brandAssetId: string } | { companyField: string }

export type AddedTextStyle = Placed & {
  source?: TextSource
  fontFamily?: string
  fontSize?: number
  fontWeight?: string | number
  color?: string
  textAlign?: string
  lineHeight?: number
}

/** False where the target refuses, or why it does; nothing where there is none. */
export type Replaced = boolean | string | void

/** Which pictures the rules of a template let the selected one be replaced by. */
export type ImageSourceAccess = {
  personal: boolean
  workspace: boolean
  stock: boolean
  upload: boolean
  allowedFolderIds?: string[]
  allowedAssetIds?: string[]
}

/**
 * What panels that serve every editor see of the one that is open. Optional members are missing in some: ask before each
 * use. Sizes are those of the source.
 */
export type EditorAdapter = {
  readonly editorType: string
  addImage: (url: string, name: string, options?: AddedImage) => void
  /** Where a logo is more than a picture: templates have rules of their own for it. */
  addLogo?: (url: string, name: string, options?: AddedImage) => void
  addVideo?: (url: string, options?: AddedVideo) => void
  /** Films stand in it as links. */
  linksFilms?: boolean
  /** It works with the films themselves: those that play elsewhere are of no use to it. */
  takesFilmFiles?: boolean
  /** Everybody may open its films: their addresses have to last. */
  hasPublicFilms?: boolean
  addText: (text: string, style?: AddedTextStyle) => void
  replaceImage: (
    id: string,
    url: string,
    name: string,
    options?: { storageKey?: string; brandAssetId?: string; brandAssetClass?: string },
  ) => Replaced
  replaceVideo?: (id: string, url: string, options?: AddedVideo) => Replaced
  /** Whether pictures can fill the page behind all else. */
  canSetBackground?: () => boolean
  setBackground?: (url: string, options?: { storageKey?: string }) => void
  /** For what takes a while, so that it lands where it was begun; at a point of the window, where it was dropped. */
  placeNow?: (at?: { clientX: number; clientY: number }) => unknown
  getSelectedElement: () => SelectedElementRef | null
  /** The picture in whose place another one can come, of wherever it may be. */
  getSelectedImageElement: () => SelectedElementRef | null
  getSelectedVideoElement: () => SelectedElementRef | null
  /** Calls back after every change of the selection; gives back how to stop. */
  onSelectionChange: (listener: () => void) => () => void
  addBlock: (block: unknown, options?: unknown) => void
  /** The shapes of a drawing, each to be changed; false where it cannot be taken apart. */
  addDrawing?: (svg: string, name: string, place?: unknown) => Promise<boolean>
  /** A drawing from SVG markup. */
  addComponent: (svg: string) => void
  /** By the names of CSS properties; false when nothing was applied. */
  applyStyleToSelected: (style: Record<string, string>) => boolean
  undo: () => void
  redo: () => void
  canUndo: () => boolean
  canRedo: () => boolean
  /** 1 is the real size. */
  getZoom?: () => number
  setZoom?: (zoom: number) => void
  getLoadedFonts: () => string[]
  addFont: (family: string) => void
  markDirty: () => void
  getDesignMetadata?: () => Record<string, unknown>
  /** As the editor itself keeps them. */
  getSelectedRawElements?: () => unknown[]
  getElementPanelAccess?: () => { hiddenCategoryIds?: string[]; onlyCategoryIds?: string[] }
  addElement?: (type: string, props: Record<string, unknown>, place?: unknown) => void
  updateElementById?: (id: string, updates: Record<string, unknown>) => void
  getImageSourceAccessForSelected?: () => ImageSourceAccess | null
}

/** Given by the editor around its panels. */
export const EditorAdapterContext = createContext<{ adapter: EditorAdapter } | undefined>(undefined)

/** The open editor, for a panel that serves all of them. */
export function useEditorAdapter(): EditorAdapter {
  const open = useContext(EditorAdapterContext)
  if (!open) throw new Error('No editor is open here')
  return open.adapter
}
