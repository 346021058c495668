import { Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { Plugin, PluginKey } from '@tiptap/pm/state'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import { beginsRight } from '~/packages/core/languages/beginsRight'

const sided = new Set(['bulletList', 'orderedList', 'taskList', 'table', 'blockquote'])

/** From which side a block is read, by its first letter. */
function sideOf(block: Node): 'ltr' | 'rtl' | undefined {
  let side: 'ltr' | 'rtl' | undefined
  block.descendants(({ text = '' }) => {
    if (!side && /\p{L}/u.test(text)) side = beginsRight(text) ? 'rtl' : 'ltr'
    return !side
  })
  return side
}

function sidesIn(text: Node): DecorationSet {
  const page = document.documentElement.dir === 'rtl' ? 'rtl' : 'ltr'
  const found: Decoration[] = []
  text.descendants((block, at) => {
    if (!sided.has(block.type.name)) return !block.isTextblock
    const side = sideOf(block)
    if (side && side !== page) found.push(Decoration.node(at, at + block.nodeSize, { dir: side }))
    return false
  })
  return DecorationSet.create(text, found)
}

/** Lists, tables and quotes in a language that is read from the other side than the page begin there. Empty ones follow the page. */
export const BlockSides = Extension.create({
  name: 'blockSides',
  addProseMirrorPlugins: () => [
    new Plugin<DecorationSet>({
      key: new PluginKey('blockSides'),
      state: {
        init: (_, { doc }) => sidesIn(doc),
        apply: ({ docChanged, doc }, sides) => (docChanged ? sidesIn(doc) : sides),
      },
      props: {
        decorations(state) {
          return this.getState(state)
        },
      },
    }),
  ],
})
