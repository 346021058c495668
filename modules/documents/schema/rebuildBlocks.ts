import { Fragment, type Node, type ResolvedPos } from '@tiptap/pm/model'
import { AllSelection, type EditorState, TextSelection, type Transaction } from '@tiptap/pm/state'
import { endOfText } from './sections'

/** Where blocks stand side by side: a section, a cell, a quote. */
function holderOf(from: ResolvedPos, to: ResolvedPos): number {
  for (let depth = from.sharedDepth(to.pos); depth > 0; depth -= 1) {
    const { type } = from.node(depth)
    if (type.name === 'listItem' || type.spec.group?.includes('list') || type.isTextblock) continue
    const list = type.schema.nodes.bulletList
    if (list && type.contentMatch.matchType(list)) return depth
  }
  return 0
}

/** The text blocks before a position, and the place within its own. */
type TextPlace = { block: number; offset: number }

function placeOf(blocks: Fragment, at: number): TextPlace {
  let block = -1
  let offset = 0
  blocks.descendants((node, position) => {
    if (!node.isTextblock || position >= at) return !node.isTextblock && position < at
    block += 1
    offset = at - position - 1
    return false
  })
  return { block, offset }
}

function positionOf(blocks: Fragment, { block, offset }: TextPlace): number {
  let left = block
  let found = 1
  blocks.descendants((node, position) => {
    if (!node.isTextblock) return left >= 0
    if (left === 0) found = position + 1 + Math.min(offset, node.content.size)
    left -= 1
    return false
  })
  return found
}

/** Sections that only continue one become part of the first, so that a command sees all of its blocks side by side. */
export function joinSpannedSections(tr: Transaction): void {
  // Everything means the text, without the notes behind it.
  if (tr.selection instanceof AllSelection)
    tr.setSelection(TextSelection.between(tr.doc.resolve(1), tr.doc.resolve(endOfText(tr.doc))))
  const { $from, $to } = tr.selection
  for (let count = $to.index(0) - $from.index(0); count > 0; count -= 1) {
    const edge = tr.doc.resolve($from.after(1))
    if (edge.nodeAfter?.attrs.continues) tr.join(edge.pos)
  }
}

type Chosen = { blocks: Node[]; isChosen: (node: Node, at: number) => boolean }

/**
 * Puts other blocks in the place of those that the selection touches, with the same lines of text in them. The caret stays in
 * its line. `build` answers nothing where there is nothing to do.
 */
export function rebuildBlocks(
  state: EditorState,
  build: (chosen: Chosen) => Node[] | undefined,
  dispatch?: (tr: Transaction) => void,
): boolean {
  const { tr } = state
  joinSpannedSections(tr)
  const { $from, $to, anchor, head } = tr.selection
  const depth = holderOf($from, $to)
  if (!depth || $from.sharedDepth($to.pos) < depth) return false
  const holder = $from.node(depth)
  const start = $from.posAtIndex($from.index(depth), depth)
  const blocks: Node[] = []
  for (let index = $from.index(depth); index <= $to.index(depth); index += 1) blocks.push(holder.child(index))
  const old = Fragment.from(blocks)
  // Positions of items are counted from the first of these blocks.
  const isChosen = (node: Node, at: number) =>
    start + at + node.nodeSize > $from.pos && start + at < Math.max($to.pos, $from.pos + 1)
  const built = build({ blocks, isChosen })
  if (!built) return false
  if (!dispatch) return true
  const next = Fragment.from(built)
  const [from, to] = [anchor, head].map((at) => start + positionOf(next, placeOf(old, at - start)))
  tr.replaceWith(start, start + old.size, next)
  tr.setSelection(TextSelection.between(tr.doc.resolve(from ?? start), tr.doc.resolve(to ?? start)))
  dispatch(tr.scrollIntoView())
  return true
}
