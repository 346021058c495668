import type { Node } from '@tiptap/pm/model'
import type { EditorView } from '@tiptap/pm/view'
import { collectNotes, refsIn } from '~/modules/documents/schema/notes/notePlan'
import { lineOfListing, lineSelector, listings } from '~/modules/documents/schema/references/listing'
import type { SectionPages } from './sectionPages'
import type { PagePart } from './pagePlan'

type Measured = {
  height: number
  reach?: number
  lines?: PagePart['lines']
  /** Of a listing, how high each of its lines is. */
  listed?: number[]
  /** Of a column, what stands in it. */
  within?: MeasuredParts
}

/** How high each block is, by its node. Nodes never change, so only what was written anew is measured again. */
export type MeasuredParts = WeakMap<Node, Measured>

/** Of content that forces a new page: what kind of break it is. */
export const breakKindOf = (node: Node): 'page' | undefined =>
  node.type.name === 'horizontalRule' || node.type.name === 'coverPage' ? 'page' : undefined

/** The root of the text may be shown larger or smaller than it is laid out. */
export function scaleOf({ dom }: EditorView): number {
  const scale = dom.getBoundingClientRect().width / dom.offsetWidth
  return Number.isFinite(scale) && scale > 0 ? scale : 1
}

/** Where the lines of a tall block begin. Spacers that stand within it already do not count. */
function linesOf(view: EditorView, node: Node, position: number, element: Element, scale: number): PagePart['lines'] {
  const origin = element.getBoundingClientRect().top
  const spacers = [...element.querySelectorAll('[data-page-spacer]')].map((spacer) => spacer.getBoundingClientRect())
  const placeOf = (viewTop: number) => {
    const above = spacers.reduce((sum, { top, height }) => (top < viewTop ? sum + height : sum), 0)
    return (viewTop - origin - above) / scale
  }
  const lines: NonNullable<PagePart['lines']> = []
  const addLines = (block: Node, start: number) => {
    const end = start + block.content.size
    for (let at = start; at <= end;) {
      const { top, bottom } = view.coordsAtPos(at, 1)
      lines.push({ position: at, top: placeOf(top), bottom: placeOf(top) + (bottom - top) / scale })
      // The first place on a later line, by halves.
      let [low, high] = [at, end + 1]
      while (high - low > 1) {
        const middle = Math.floor((low + high) / 2)
        if (view.coordsAtPos(middle, 1).top > top + 4) high = middle
        else low = middle
      }
      at = high
    }
  }
  if (node.isTextblock) addLines(node, position + 1)
  else
    node.descendants((block, offset) => {
      if (block.isTextblock) addLines(block, position + 1 + offset + 1)
      return !block.isTextblock
    })
  return lines
}

function measure(view: EditorView, node: Node, position: number, pageHeight: number): Measured {
  const element = view.nodeDOM(position)
  if (!(element instanceof Element)) return { height: 0 }
  const scale = scaleOf(view)
  if (listings.has(node.type.name)) {
    const listed = Array.from(element.querySelectorAll(lineSelector), (line) => {
      // Above a line there may be the end of a page.
      const above = Number.parseFloat(getComputedStyle(line).paddingTop) || 0
      return line.getBoundingClientRect().height / scale - above
    })
    if (listed.length > 0) return { height: listed.reduce((sum, height) => sum + height, 0), listed }
  }
  const own = element.getBoundingClientRect().height
  const inner = [...element.querySelectorAll('[data-page-spacer]')]
  const height = (own - inner.reduce((sum, spacer) => sum + spacer.getBoundingClientRect().height, 0)) / scale
  // Rows stand as they are: what is pushed in one cell would stay in the others.
  const canBreak = height > pageHeight && node.type.name !== 'tableRow' && !node.isAtom
  const top = element.getBoundingClientRect().top
  const beside = [...element.querySelectorAll("[data-wrap='square']")]
  const reach = Math.max(0, ...beside.map((picture) => (picture.getBoundingClientRect().bottom - top) / scale))
  return { height, reach, lines: canBreak ? linesOf(view, node, position, element, scale) : undefined }
}

/** What a table takes besides its rows: its outer lines, and the space below it. */
function besidesRows(view: EditorView, position: number): number {
  const element = view.nodeDOM(position)
  const table =
    element instanceof HTMLTableElement ? element : element instanceof Element && element.querySelector('table')
  if (!table) return 0
  const rows = Array.from(table.rows, (row) => row.getBoundingClientRect().height)
  const lines = table.getBoundingClientRect().height - rows.reduce((sum, height) => sum + height, 0)
  return lines / scaleOf(view) + (Number.parseFloat(getComputedStyle(table).marginBottom) || 0)
}

/** The rows of a table. Those that a cell reaches over stay on one page. */
function* rowsTogether(
  table: Node,
  position: number,
  below: number,
  part: (node: Node, position: number) => PagePart,
): Generator<PagePart> {
  let together: PagePart | undefined
  let reached = 0
  let at = position + 1
  for (const row of table.children) {
    const next = part(row, at)
    if (together && reached > 0) {
      together.height += next.height
      together.notes?.push(...(next.notes ?? []))
    } else {
      if (together) yield together
      together = next
    }
    for (const { attrs } of row.children) reached = Math.max(reached, Number(attrs.rowspan))
    reached -= 1
    at += row.nodeSize
  }
  if (together) yield { ...together, height: together.height + below }
}

/** Blocks side by side: as high as the longest column. Those taller than a page go over several, each by itself. */
function besideEachOther(
  layout: Node,
  position: number,
  measured: MeasuredParts,
  pageHeight: number,
  part: (node: Node, position: number, among: MeasuredParts) => PagePart,
): PagePart {
  const columns: PagePart[][] = []
  layout.forEach((column, offset) => {
    const parts: PagePart[] = []
    // The same block was wider, and less high, before it stood in a column.
    const { within = new WeakMap() } = measured.get(column) ?? {}
    measured.set(column, { height: 0, within })
    column.forEach((block, at) => void parts.push(part(block, position + 1 + offset + 1 + at, within)))
    columns.push(parts)
  })
  const height = Math.max(...columns.map((parts) => parts.reduce((sum, one) => sum + one.height, 0)))
  const notes = columns.flat().flatMap((one) => one.notes ?? [])
  // The paper of a new section begins above all columns, not within the first.
  const [first] = columns[0] ?? []
  const room = first?.room
  if (first) first.room = undefined
  return { position, height, notes, room, ...(height > pageHeight && { columns }) }
}

/** How high each footnote is, by its id. */
function noteHeights(view: EditorView, measured: MeasuredParts, pageHeight: number): Map<unknown, number> {
  return new Map(
    collectNotes(view.state.doc).contents.map(({ node, position }) => {
      const known = measured.get(node) ?? measure(view, node, position, pageHeight)
      measured.set(node, known)
      return [node.attrs.noteId, node.attrs.noteType === 'endnote' ? 0 : known.height]
    }),
  )
}

/** All that stays on one page, in the order of the text. Lists break between items and tables between rows. */
export function* partsOf(
  view: EditorView,
  measuredIn: (room: SectionPages) => MeasuredParts,
  rooms: SectionPages[],
): Generator<PagePart> {
  let room = rooms[0]
  if (!room) return
  let pageHeight = room.contentAreaHeight
  let measured = measuredIn(room)
  /** Of the part that begins a section. */
  let entered: SectionPages | undefined
  /** How far down a picture still stands beside the text: its lines are as long as the picture leaves them. */
  let beside = 0
  const heights = noteHeights(view, measured, pageHeight)
  const part = (node: Node, position: number, among = measured): PagePart & Measured => {
    const before = beside > 0 ? undefined : among.get(node)
    const known = before ?? measure(view, node, position, pageHeight)
    among.set(node, known)
    beside = Math.max(beside, known.reach ?? 0) - known.height
    const notes = refsIn(node).flatMap((ref) => {
      const height = heights.get(ref.node.attrs.noteId)
      return height ? { position: position + 1 + ref.position, height } : []
    })
    const begun = entered
    entered = undefined
    const [isHeading, isBreak] = [node.type.name === 'heading', breakKindOf(node) !== undefined]
    return { position, ...known, notes, isHeading, isBreak, ...(begun && { room: begun }) }
  }
  let sectionStart = 0
  for (const [index, section] of view.state.doc.children.entries()) {
    const next = rooms[index]
    if (next && next !== room) {
      entered = room = next
      pageHeight = next.contentAreaHeight
      measured = measuredIn(next)
      beside = 0
    }
    let position = sectionStart + 1
    for (const block of section.children) {
      // Footnotes have their own places.
      if (block.attrs.noteType === 'footnote') {
        position += block.nodeSize
        continue
      }
      if (block.type.name === 'table') {
        const { height } = measured.get(block) ?? { height: besidesRows(view, position) }
        measured.set(block, { height })
        yield* rowsTogether(block, position, height, part)
      } else if (block.type.spec.group?.includes('list')) {
        let at = position + 1
        for (const child of block.children) {
          yield part(child, at)
          at += child.nodeSize
        }
      } else if (listings.has(block.type.name)) {
        const { listed, room: begun, ...whole } = part(block, position)
        if (listed)
          yield* listed.map((height, line) => ({
            position: lineOfListing(position, line),
            height,
            ...(begun && line === 0 && { room: begun }),
          }))
        else yield { ...whole, room: begun }
      } else if (block.type.name === 'multiColumn') yield besideEachOther(block, position, measured, pageHeight, part)
      else yield part(block, position)
      position += block.nodeSize
    }
    sectionStart += section.nodeSize
  }
}
