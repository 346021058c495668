import { Extension, type JSONContent } from '@tiptap/core'
import type { Transaction } from '@tiptap/pm/state'
import { Plugin, PluginKey } from '@tiptap/pm/state'
import { isFromColleague } from '~/modules/documents/together/sharedTransactions'

/** What other parts of a document point at. */
const blocksWithId = ['heading', 'listItem', 'tableCell', 'tableHeader', 'tableOfFigures']
const namedTypes = new Set(blocksWithId)

/** Gives names that are in nobody's use: of two blocks with the same one the first keeps it. */
function createNaming(invent = () => Math.random().toString(36).slice(2, 10)): (id: unknown) => string {
  const seen = new Set<string>()
  return (id) => {
    let name = typeof id === 'string' ? id : ''
    while (!name || seen.has(name)) name = invent()
    seen.add(name)
    return name
  }
}

const givenNames = ({ attrs, content = [] }: JSONContent): unknown[] => [attrs?.blockId, ...content.flatMap(givenNames)]

/** A text that is being opened, with a name for each of these blocks. The same text has the same names on every page. */
export function nameBlocks(tree: JSONContent): JSONContent {
  const given = new Set(givenNames(tree))
  let count = 0
  const nameOf = createNaming(() => {
    do count += 1
    while (given.has(`block${count}`))
    return `block${count}`
  })
  const name = (node: JSONContent): JSONContent => {
    const isNamed = namedTypes.has(node.type ?? '')
    if (!isNamed && !node.content) return node
    const attrs = isNamed ? { ...node.attrs, blockId: nameOf(node.attrs?.blockId) } : node.attrs
    return { ...node, ...(attrs && { attrs }), ...(node.content && { content: node.content.map(name) }) }
  }
  return name(tree)
}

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
      appendTransaction(transactions, _before, { doc, tr }) {
        if (!transactions.some(({ docChanged }) => docChanged) || transactions.some(isFromColleague)) return null
        const isTouched = changedRanges(transactions).some(({ from, to }) => {
          let isFound = false
          doc.nodesBetween(Math.max(0, from), Math.min(to, doc.content.size), (node, at) => {
            // Typing within a block that has its name changes nothing. Both halves of a parted one have the same.
            isFound ||=
              namedTypes.has(node.type.name) && (node.attrs.blockId === null || at >= from || at + node.nodeSize <= to)
            return !isFound
          })
          return isFound
        })
        if (!isTouched) return null
        const nameOf = createNaming()
        doc.descendants((node, at) => {
          if (!namedTypes.has(node.type.name)) return !node.isTextblock
          const name = nameOf(node.attrs.blockId)
          if (name !== node.attrs.blockId) tr.setNodeAttribute(at, 'blockId', name)
          return !node.isTextblock
        })
        return tr.docChanged ? tr : null
      },
    }),
  ],
})
