import type { Node } from '@tiptap/pm/model'

export type FoundNode = { node: Node; position: number }

/**
 * Finds all nodes of some kinds within a piece of the text, with their places counted from its inside. Pieces never change:
 * only those that were written in are looked through again.
 */
export const finderOf = (...names: string[]) => finderWhere(({ type }) => names.includes(type.name))

/** The same for nodes that are told apart by more than their kind. */
export function finderWhere(isWanted: (node: Node) => boolean): (piece: Node) => FoundNode[] {
  const known = new WeakMap<Node, FoundNode[]>()
  return function findIn(piece) {
    const before = known.get(piece)
    if (before) return before
    const found: FoundNode[] = []
    piece.forEach((node, position) => {
      if (isWanted(node)) found.push({ node, position })
      if (!node.isLeaf)
        for (const inner of findIn(node)) found.push({ node: inner.node, position: position + 1 + inner.position })
    })
    known.set(piece, found)
    return found
  }
}
