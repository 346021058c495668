import type { JSONContent } from '@tiptap/core'
import { standalone } from '~/modules/documents/schema/insertBlock'
import { newSection } from '~/modules/documents/schema/sections'

/** Puts an empty line wherever nobody could write otherwise. A tree that needs none is answered as it is. */
export function spaceAdjacentBlocks(tree: JSONContent): JSONContent {
  let isSpaced = false
  let isAfterStandalone = true
  function space(blocks: JSONContent[]): JSONContent[] {
    return blocks.flatMap((block) => {
      if (block.type === 'section') return { ...block, content: space(block.content ?? []) }
      const isStandalone = standalone.has(block.type ?? '')
      const isCrowded = isStandalone && isAfterStandalone
      isAfterStandalone = isStandalone
      isSpaced ||= isCrowded
      return isCrowded ? [{ type: 'paragraph' }, block] : block
    })
  }
  const content = space(tree.content ?? [])
  return isSpaced ? { ...tree, content } : tree
}

/** Any tree as documents have it: in sections, with room to write. What is no document passes as it is. */
export function normalizeDocumentTree(tree: JSONContent): JSONContent {
  if (typeof tree !== 'object' || tree === null || tree.type !== 'doc') return tree
  const { content = [] } = tree
  const text = content.filter(({ type }) => type !== 'notes')
  if (text.length > 0 && text.every(({ type }) => type === 'section')) return spaceAdjacentBlocks(tree)
  const section = {
    type: 'section',
    attrs: { ...newSection },
    content: text.length > 0 ? text : [{ type: 'paragraph' }],
  }
  return spaceAdjacentBlocks({ ...tree, content: [section, ...content.filter(({ type }) => type === 'notes')] })
}

const pieceSize = 240

/**
 * Long sections in pieces, of which the browser draws those in view. They are cut when a text is opened, never while somebody
 * writes.
 */
export function cutSections(tree: JSONContent): JSONContent {
  const content = (tree.content ?? []).flatMap((section) => {
    if (section.type !== 'section') return section
    const blocks = section.content ?? []
    const count = Math.max(1, Math.round(blocks.length / pieceSize))
    const size = Math.ceil(blocks.length / count)
    return Array.from({ length: count }, (_, index) => ({
      ...section,
      attrs: { ...section.attrs, continues: index > 0 || section.attrs?.continues === true },
      content: blocks.slice(index * size, (index + 1) * size),
    }))
  })
  return { ...tree, content }
}
