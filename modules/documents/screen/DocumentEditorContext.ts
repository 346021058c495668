import { createContext, useContext } from 'react'
import type { OpenDocument } from './openDocument'
import type { TextProject } from './storedDocument'

/** The open document as the ribbon, the panels and the status bar see it. */
export type DocumentEditor = OpenDocument & {
  project: TextProject
  name: string
  /** When it was saved last before it was opened; nothing where that is not known. */
  storedAt: number | undefined
  isReadOnly: boolean
  /** Was let in to this one document, and has no place for others. */
  isGuest: boolean
  /** The open panel at the side. */
  panel: string | undefined
  /** Opens a panel at the side, or closes the one that is open. */
  showPanel: (id: string | undefined) => void
  /** Nothing until there are versions, or for those who may not go back to them. */
  showVersions?: () => void
}

export const DocumentEditorContext = createContext<DocumentEditor | null>(null)

export function useDocumentEditor(): DocumentEditor {
  const editor = useContext(DocumentEditorContext)
  if (!editor) throw new Error('There is no open document around this part')
  return editor
}
