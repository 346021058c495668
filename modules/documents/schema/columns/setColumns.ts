import type { Editor } from '@tiptap/core'
import { type Node, NodeRange, type ResolvedPos } from '@tiptap/pm/model'
import { type EditorState, Selection, type Transaction } from '@tiptap/pm/state'
import { insertBlock } from '~/modules/documents/schema/insertBlock'
import { joinSpannedSections } from '~/modules/documents/schema/rebuildBlocks'

/** About how much room a block takes, in lines. */
function linesIn(block: Node): number {
  let lines = 0.5
  block.descendants((node) => {
    if (node.type.name === 'imageResize') lines += Number(node.attrs.height ?? 200) / 22
    return true
  })
  return lines + Math.ceil(block.textContent.length / 45)
}

/** Which blocks begin a column, so that all are about as long. */
function columnStarts(blocks: Node[], count: number): number[] {
  const lengths = blocks.map(linesIn)
  const share = lengths.reduce((sum, length) => sum + length, 0) / count
  const starts: number[] = []
  let filled = 0
  for (const [index, length] of lengths.entries()) {
    // A block goes where the larger part of it belongs.
    const column = Math.min(count - 1, Math.floor((filled + length / 2 - 0.01) / share))
    if (column > starts.length) starts.push(index)
    filled += length
  }
  return starts
}

const depthOfColumns = (place: ResolvedPos) =>
  Array.from({ length: place.depth }, (_, index) => index + 1).find(
    (depth) => place.node(depth).type.name === 'multiColumn',
  )

/** How many columns there are around the caret. */
export function columnsAt({ selection: { $from } }: EditorState): number {
  const depth = depthOfColumns($from)
  return depth === undefined ? 1 : $from.node(depth).childCount
}

const isEmptyLine = ({ childCount, firstChild }: Node) =>
  childCount === 1 && firstChild?.type.name === 'paragraph' && firstChild.childCount === 0

/** Puts what stands in columns below each other again. */
function flatten(tr: Transaction, position: number): void {
  const size = () => tr.doc.nodeAt(position)?.childCount ?? 0
  for (let last = size() - 1; last > 0; last -= 1) {
    const edge = tr.doc.resolve(position + 1).posAtIndex(last)
    const column = tr.doc.nodeAt(edge)
    if (column && isEmptyLine(column)) tr.delete(edge, edge + column.nodeSize)
    else tr.join(edge)
  }
  const first = tr.doc.resolve(position + 2)
  tr.lift(new NodeRange(first, tr.doc.resolve(first.end()), first.depth), first.depth - 2)
}

/** Takes all columns out of the text, the blocks of each one after another. */
export function flattenColumns({ state, view }: Editor): void {
  const { tr } = state
  const found: number[] = []
  state.doc.descendants((node, position) => {
    if (node.type.name === 'multiColumn') found.push(position)
    return !node.isTextblock
  })
  for (const position of found.reverse()) flatten(tr, position)
  if (found.length > 0) view.dispatch(tr)
}

/** The chosen blocks in so many columns, or in the run of the text. Without any chosen, new columns begin. */
export function setColumns(editor: Editor, count: number): void {
  const { state, view, schema } = editor
  const { multiColumn, column, paragraph } = schema.nodes
  if (!multiColumn || !column || !paragraph) return
  const { tr } = state
  joinSpannedSections(tr)
  const depth = depthOfColumns(tr.selection.$from)
  let { $from, $to } = tr.selection
  if (depth !== undefined) {
    const start = $from.before(depth)
    const end = $from.after(depth)
    flatten(tr, start)
    $from = tr.doc.resolve(start + 1)
    $to = tr.doc.resolve(tr.mapping.map(end, -1) - 1)
  } else if (tr.selection.empty) {
    if (count === 1) return
    const columns = Array.from({ length: count }, () => column.create(null, paragraph.create()))
    insertBlock(editor, multiColumn.create({ columns: count }, columns), (now, start) =>
      Selection.near(now.doc.resolve(start + 2)),
    )
    return
  }
  const range = $from.blockRange($to, ({ type }) => type.name === 'section')
  if (count > 1 && range) {
    const blocks = range.parent.children.slice(range.startIndex, range.endIndex)
    const starts = columnStarts(blocks, count)
    const { start } = range
    tr.wrap(range, [{ type: multiColumn, attrs: { columns: count } }, { type: column }])
    const inside = tr.doc.resolve(start + 2)
    const edges = starts.map((index) => inside.posAtIndex(index))
    for (const edge of edges.reverse()) tr.split(edge)
    const end = start + (tr.doc.nodeAt(start)?.nodeSize ?? 0) - 1
    for (let missing = count - 1 - starts.length; missing > 0; missing -= 1)
      tr.insert(end, column.create(null, paragraph.create()))
    // Room to go on below.
    if (!tr.doc.resolve(end + 1).nodeAfter) tr.insert(end + 1, paragraph.create())
  }
  view.dispatch(tr.scrollIntoView())
  view.focus()
}
