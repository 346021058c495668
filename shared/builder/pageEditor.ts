import type { Component, Editor } from 'grapesjs'
import { createContext, useContext } from 'react'
import type { BuilderSide } from '~/shared/builder/pages/openPages'
import type { BuilderView } from '~/shared/builder/stage/builderView'
import type { EditorAdapter } from '~/shared/drawing/panels/editorAdapter'
import { useObservable } from '~/shared/editor/observable'
import type { BlockGroup, PageBlock } from './blocks/blocks'

/** What panels and properties know of an editor that builds pages, whether for the web, for mails or for paper. */
export type PageEditor = {
  kind: 'website' | 'newsletter' | 'document'
  workspaceId: string
  isReadOnly: boolean
  pages: BuilderSide
  view: BuilderView
  adapter: EditorAdapter
  groups: BlockGroup[]
  blocks: PageBlock[]
  /** Puts markup where the person is; the new part is chosen afterwards. */
  add: (markup: string) => void
  /** Gives a new part the looks that it needs, and those of the whole. */
  dress: () => void
  /** How a film stands on its pages. */
  filmMarkup: (address: string) => string
}

export const PageEditorContext = createContext<PageEditor | undefined>(undefined)

export function usePageEditor(): PageEditor {
  const editor = useContext(PageEditorContext)
  if (!editor) throw new Error('No page is being built here')
  return editor
}

/** The chosen part with the builder that holds it. Whoever asks is drawn again after each change. */
export function useSelectedPart(): { builder?: Editor; part?: Component } {
  const { pages } = usePageEditor()
  const builder = useObservable(pages.builder)
  const part = useObservable(pages.selected)
  useObservable(pages.changes)
  return { builder, part: part && !part.is('wrapper') ? part : undefined }
}
