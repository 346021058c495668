import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { renumberNotes } from '~/modules/documents/schema/notes/noteNodes'
import { collectNotes } from '~/modules/documents/schema/notes/notePlan'
import type { Sheet } from './sectionPages'
import type { PageBreak, PagePart } from './pagePlan'

/** A footnote at the foot of its page. */
export type PlacedNote = {
  position: number
  size: number
  page: number
  /** Its place on all sheets. */
  style: string
  /** A line parts it from the text above. */
  isFirst: boolean
}

/** On which page each note is marked, by their ids. */
export const pagesOfNotes = (doc: Node, breaks: PageBreak[]): Map<string, number> =>
  new Map(
    collectNotes(doc).refs.map(({ node, position: marked }) => [
      String(node.attrs.noteId),
      breaks.reduce((sum, { position, pages }) => (position <= marked ? sum + pages : sum), 0),
    ]),
  )

type Planned = {
  parts: PagePart[]
  breaks: PageBreak[]
  sheets: Sheet[]
}

/** Where the footnotes stand: each page has them at its foot, in their order. */
export function placeNotes(doc: Node, { parts, breaks, sheets }: Planned): PlacedNote[] {
  const { refs, contents } = collectNotes(doc)
  const [first] = sheets
  if (refs.length === 0 || !first) return []
  const widest = Math.max(...sheets.map(({ pages }) => pages.width))
  const heights = new Map(parts.flatMap(({ notes = [] }) => notes.map(({ position, height }) => [position, height])))
  const texts = new Map(contents.map((content) => [content.node.attrs.noteId, content]))
  const pageOf = pagesOfNotes(doc, breaks)
  const placed = refs.flatMap(({ node, position }) => {
    const height = heights.get(position)
    const text = texts.get(node.attrs.noteId)
    const page = pageOf.get(node.attrs.noteId) ?? 0
    return height && text ? { position: text.position, size: text.node.nodeSize, page, height } : []
  })
  const rest = new Map<number, number>()
  for (const { page, height } of placed) rest.set(page, (rest.get(page) ?? 0) + height)
  return placed.map(({ height, ...note }, index) => {
    const below = rest.get(note.page) ?? 0
    rest.set(note.page, below - height)
    const sheet = sheets[note.page] ?? first
    const { width, top, left, right, contentAreaHeight } = sheet.pages
    const foot = sheet.top + top + contentAreaHeight
    const inset = (widest - width) / 2
    const place = `top: ${Math.round((foot - below) * 10) / 10}px; left: ${inset + left}px; right: ${inset + right}px`
    return { ...note, style: place, isFirst: placed[index - 1]?.page !== note.page }
  })
}

/** Counts anew where notes begin with one on each page, once one has gone to another page. */
export function followPages(editor: Editor, breaks: PageBreak[]): void {
  const { settings, pages: before } = editor.storage.documentNotes
  if (![settings.footnoteNumbering, settings.endnoteNumbering].includes('restart-page')) return
  const pages = pagesOfNotes(editor.state.doc, breaks)
  const isMoved = pages.size !== before.size || [...pages].some(([id, page]) => before.get(id) !== page)
  if (isMoved) renumberNotes(editor, { pages })
}
