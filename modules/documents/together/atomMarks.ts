import { Extension, getChangedRanges, getExtensionField } from '@tiptap/core'
import { Mark, type Node } from '@tiptap/pm/model'
import { Plugin, PluginKey } from '@tiptap/pm/state'
import { changedLook } from './changedLook'
import { isFromColleague } from './sharedTransactions'

/** The marks of a picture, a note or a field as a value. Text carries its marks by itself. */
const writeMarks = ({ marks }: Node): string | null =>
  marks.length > 0 ? JSON.stringify(marks.map((mark) => mark.toJSON())) : null

const isAtom = (node: Node) => node.isInline && !node.isText

/**
 * What people write together knows marks of text alone. Those of everything else in a line, such as the link of a picture or
 * that it is crossed out, travel in an attribute.
 */
export const AtomMarks = Extension.create({
  name: 'atomMarks',
  addGlobalAttributes() {
    const types = this.extensions
      .filter((extension) => extension.type === 'node' && extension.name !== 'text')
      .filter((extension) => getExtensionField(extension, 'inline') === true)
      .map(({ name }) => name)
    return [{ types, attributes: { heldMarks: { default: null, rendered: false } } }]
  },
  addProseMirrorPlugins: () => [
    new Plugin({
      key: new PluginKey('atomMarks'),
      appendTransaction(transactions, _before, { doc, tr, schema }) {
        const isReceived = transactions.some(isFromColleague)
        for (const transaction of transactions) {
          if (transaction.steps.length === 0) continue
          const look = changedLook(transaction)
          for (const { newRange } of look ? [{ newRange: look }] : getChangedRanges(transaction)) {
            doc.nodesBetween(newRange.from, Math.min(newRange.to, doc.content.size), (node, at) => {
              if (!isAtom(node) || node.type.spec.attrs?.heldMarks === undefined) return
              const held = writeMarks(node)
              if (held === node.attrs.heldMarks) return
              if (!isReceived) return void tr.setNodeAttribute(at, 'heldMarks', held)
              const wanted: unknown[] = JSON.parse(node.attrs.heldMarks ?? '[]')
              for (const mark of node.marks) tr.removeNodeMark(at, mark)
              for (const mark of wanted) tr.addNodeMark(at, Mark.fromJSON(schema, mark))
            })
          }
        }
        return tr.docChanged ? tr : null
      },
    }),
  ],
})

/** A text with the marks of its atoms in their attribute, as it is shared. */
export function holdMarks(node: Node): Node {
  if (isAtom(node))
    return node.marks.length > 0
      ? node.type.create({ ...node.attrs, heldMarks: writeMarks(node) }, node.content, node.marks)
      : node
  if (node.isLeaf) return node
  let isChanged = false
  const children = node.children.map((child) => {
    const next = holdMarks(child)
    isChanged ||= next !== child
    return next
  })
  return isChanged ? node.type.create(node.attrs, children, node.marks) : node
}
