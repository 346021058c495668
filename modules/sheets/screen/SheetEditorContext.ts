import { createContext, useContext } from 'react'
import type { Book } from '~/modules/sheets/book/openBook'
import type { Clipboard } from '~/modules/sheets/clipboard/clipboard'
import type { Proposals } from '~/modules/sheets/dataTools/createProposals'
import type { Editing } from '~/modules/sheets/editing/createEditing'
import type { Search } from '~/modules/sheets/find/search'
import type { Observable } from '~/shared/editor/observable'
import type { Design } from '~/shared/drawing/stored/design'
import type { SheetParts } from './sheetParts'

export type SheetEditor = SheetParts & {
  project: Design
  book: Book
  editing: Editing
  clipboard: Clipboard
  /** Nothing while nobody looks for anything. */
  search: Observable<Search | undefined>
  zoom: Observable<number>
  /** Of the functions that are offered while a formula is typed. */
  help: Observable<{ highlighted: number; isClosed?: boolean }>
  /** How a column could go on that somebody writes. */
  proposals: Proposals
  /** Hands the keys back to the grid. */
  focusGrid: () => void
  /** Calls a workbook that has no name yet as the file that was brought into it. */
  nameAfter: (title: string) => void
  isGuest: boolean
}

export const SheetEditorContext = createContext<SheetEditor | undefined>(undefined)

export function useSheetEditor(): SheetEditor {
  const editor = useContext(SheetEditorContext)
  if (!editor) throw new Error('This part belongs into an open workbook')
  return editor
}
