import type { Editor } from '@tiptap/core'
import type { Node, ResolvedPos } from '@tiptap/pm/model'
import { Selection, type Transaction } from '@tiptap/pm/state'

/** Beside these no caret stands: two of them need a line between them, and the first one a line before it. */
export const standalone = new Set(['table', 'image'])

/** Where a block may stand on its own below what is chosen. An empty line gives its place to it. */
function placeFor(place: ResolvedPos, { type }: Node): { from: number; to: number } | undefined {
  if (!place.parent.isTextblock) {
    const index = place.indexAfter()
    if (place.parent.canReplaceWith(index, index, type)) return { from: place.pos, to: place.pos }
  }
  for (let depth = place.depth; depth > 0; depth -= 1) {
    const holder = place.node(depth - 1)
    const index = place.index(depth - 1)
    const line = place.node(depth)
    if (line.type.name === 'paragraph' && line.childCount === 0 && holder.canReplaceWith(index, index + 1, type))
      return { from: place.before(depth), to: place.after(depth) }
    if (holder.canReplaceWith(index + 1, index + 1, type)) return { from: place.after(depth), to: place.after(depth) }
  }
  return undefined
}

/**
 * Puts a block below the line with the caret, as one step that can be undone, with room to write on both of its sides.
 * `choose` says where the caret goes on.
 */
export function insertBlock(
  { state, view }: Editor,
  block: Node,
  choose = (tr: Transaction, start: number) => Selection.near(tr.doc.resolve(start + block.nodeSize)),
): boolean {
  const place = placeFor(state.selection.$to, block)
  const line = state.schema.nodes.paragraph?.create()
  if (!place || !line) return false
  const before = state.doc.resolve(place.from).nodeBefore
  const after = state.doc.resolve(place.to).nodeAfter
  const isCrowded = standalone.has(block.type.name) && (!before || standalone.has(before.type.name))
  const isLast = !after || standalone.has(after.type.name)
  const { tr } = state
  tr.replaceWith(place.from, place.to, [...(isCrowded ? [line] : []), block, ...(isLast ? [line] : [])])
  tr.setSelection(choose(tr, place.from + (isCrowded ? line.nodeSize : 0)))
  view.dispatch(tr.scrollIntoView())
  view.focus()
  return true
}
