import type { SectionPages } from '~/modules/documents/pages/sectionPages'
import { type DocumentEditor, useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { marginFields, type MarginPlace, marginTexts } from '~/shared/writing/document/pageSettings'
import type { Editor } from '@tiptap/core'
import type { Margins } from './rulerMoves'

/** The place of the node in which a piece of the text begins. */
export function startOfPiece({ state }: Editor, piece: number): number {
  let start = 0
  for (const node of state.doc.children.slice(0, piece)) start += node.nodeSize
  return start
}

/** Gives its margins to a section that has its own, else to the whole document. */
export function writeMargins(
  { editor, settings, setSettings }: Pick<DocumentEditor, 'editor' | 'settings' | 'setSettings'>,
  piece: number,
  changes: Partial<Margins>,
): void {
  const section = editor.state.doc.maybeChild(piece)
  const isOwn = section && Object.keys(changes).some((name) => section.attrs[name] !== null)
  if (!isOwn) return setSettings({ ...settings.get(), ...changes })
  const { tr } = editor.state
  const start = startOfPiece(editor, piece)
  for (const [name, value] of Object.entries(changes)) tr.setNodeAttribute(start, name, value)
  return editor.view.dispatch(tr)
}

/** Writes the header or footer that a page shows: that of its section where it has one, else that of the document. */
export function useWriteMargin(): (where: {
  place: MarginPlace
  page: number
  pages: SectionPages
  texts: string[]
}) => void {
  const { editor, settings, setSettings } = useDocumentEditor()
  return ({ place, page, pages, texts }) => {
    const now = settings.get()
    const name = `${place}Text` as const
    const section = editor.state.doc.maybeChild(pages.piece)
    if (section?.attrs[name]) {
      const { tr } = editor.state
      editor.view.dispatch(tr.setNodeAttribute(startOfPiece(editor, pages.piece), name, texts.join('\t')))
      return
    }
    const fields = marginFields(now, place, page)
    const isNumbered = now.showPageNumbers && now.pageNumberPosition.startsWith(place === 'header' ? 'top' : 'bottom')
    setSettings({
      ...now,
      // What was written in one line, and the number, are parts of their own from now on.
      ...(fields[0] === `${place}Left` && { [name]: '', ...(isNumbered && { showPageNumbers: false }) }),
      ...Object.fromEntries(fields.map((field, index) => [field, texts[index] ?? ''])),
    })
  }
}

/** The texts of a section for its own header or footer, as they were without one. */
export const ownMargin = (pages: SectionPages, place: MarginPlace): string =>
  marginTexts(pages.settings, place).join('\t')
