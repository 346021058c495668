import type { Node } from '@tiptap/pm/model'
import { type EditorState, NodeSelection } from '@tiptap/pm/state'

const captionable = new Set(['image', 'imageResize', 'table', 'textBox', 'equation', 'chart', 'videoEmbed'])
const isCaptionable = (node: Node | null | undefined): node is Node => !!node && captionable.has(node.type.name)

/** Where a caption goes above and below what is chosen. */
export function captionInsertRange({ selection }: EditorState): { before: number; after: number } {
  const { $from, from, to } = selection
  const around = (depth: number) => ({ before: $from.before(depth), after: $from.after(depth) })
  const chosen = selection instanceof NodeSelection ? selection.node : undefined
  const ownRange = chosen?.isInline ? around($from.depth) : { before: from, after: to }
  if (chosen && !chosen.isText && isCaptionable(chosen)) return ownRange
  for (let depth = $from.depth; depth > 0; depth -= 1) if (isCaptionable($from.node(depth))) return around(depth)
  if (chosen?.isAtom) return ownRange
  // Within its section: a caption cannot stand in a list.
  return around(Math.min($from.depth, 2))
}
