import { Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { Plugin, PluginKey } from '@tiptap/pm/state'
import { Decoration, DecorationSet } from '@tiptap/pm/view'

const known = new WeakMap<Node, DecorationSet>()

function namesIn(doc: Node): DecorationSet {
  const found = known.get(doc)
  if (found) return found
  const names: Decoration[] = []
  doc.descendants((node, position) => {
    if (node.marks.some(({ type }) => type.name === 'mention'))
      names.push(Decoration.inline(position, position + node.nodeSize, { role: 'button', tabindex: '0' }))
  })
  const all = DecorationSet.create(doc, names)
  known.set(doc, all)
  return all
}

/** While nobody writes, the keyboard reaches the names of colleagues, too. */
export const NamesToPress = Extension.create({
  name: 'namesToPress',
  addProseMirrorPlugins() {
    const { editor } = this
    return [
      new Plugin({
        key: new PluginKey('namesToPress'),
        props: { decorations: ({ doc }) => (editor.isEditable ? undefined : namesIn(doc)) },
      }),
    ]
  },
})
