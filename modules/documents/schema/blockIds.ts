import { Extension } from '@tiptap/core'
import type { Transaction } from '@tiptap/pm/state'
import { Plugin, PluginKey } from '@tiptap/pm/state'

/** What other parts of a document point at. */
export const blocksWithId = ['heading', 'listItem', 'tableCell', 'tableHeader']

const newId = () => Math.random().toString(36).slice(2, 10)

/** Where something was changed in the document as it is now. */
function changedRanges(transactions: readonly Transaction[]): { from: number; to: number }[] {
  return transactions.flatMap(({ mapping }, index) =>
    mapping.maps.flatMap((map, step) => {
      const ranges: { from: number; to: number }[] = []
      map.forEach((_from, _to, from, to) => {
        const later = transactions.slice(index + 1)
        const follow = (position: number, side: number) =>
          later.reduce((at, next) => next.mapping.map(at, side), mapping.slice(step + 1).map(position, side))
        ranges.push({ from: follow(from, -1), to: follow(to, 1) })
      })
      return ranges
    }),
  )
}

/**
 * Gives each of these blocks a name of its own. Of two with the same name the first one keeps it. Only a change that brings or
 * takes blocks makes the document be looked through.
 */
export const BlockIds = Extension.create({
  name: 'blockIds',
  addGlobalAttributes: () => [
    {
      types: blocksWithId,
      attributes: {
        blockId: {
          default: null,
          keepOnSplit: false,
          parseHTML: (element) => element.getAttribute('data-block-id'),
          renderHTML: ({ blockId }) => (blockId ? { 'data-block-id': blockId } : {}),
        },
      },
    },
  ],
  addProseMirrorPlugins: () => [
    new Plugin({
      key: new PluginKey('blockIdAssign'),
      appendTransaction(transactions, before, { doc, tr }) {
        if (!transactions.some(({ docChanged }) => docChanged)) return null
        const names = new Set(blocksWithId)
        const isTouched = changedRanges(transactions).some(({ from, to }) => {
          let isFound = false
          doc.nodesBetween(Math.max(0, from), Math.min(to, doc.content.size), (node, at) => {
            // Typing within a block that has its name changes nothing.
            isFound ||=
              names.has(node.type.name) && (node.attrs.blockId === null || (at >= from && at + node.nodeSize <= to))
            return !isFound
          })
          return isFound
        })
        if (!isTouched && before.doc.childCount > 0) return null
        const seen = new Set<string>()
        doc.descendants((node, at) => {
          if (!names.has(node.type.name)) return !node.isTextblock
          let id: string | null = node.attrs.blockId
          if (!id || seen.has(id)) {
            do id = newId()
            while (seen.has(id))
            tr.setNodeAttribute(at, 'blockId', id)
          }
          seen.add(id)
          return !node.isTextblock
        })
        return tr.docChanged ? tr : null
      },
    }),
  ],
})
