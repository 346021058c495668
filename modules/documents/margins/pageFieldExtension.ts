import { Extension, Node } from '@tiptap/core'
import { Plugin, PluginKey } from '@tiptap/pm/state'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import { pageFields } from '~/shared/writing/document/pageSettings'

type PageFieldStorage = { values: { [field: string]: string } }

declare module '@tiptap/core' {
  interface Storage {
    pageFields: PageFieldStorage
  }
}

const fieldBefore = new RegExp(`${pageFields.source}$`, 'i')
const fieldAfter = new RegExp(`^${pageFields.source}`, 'i')

/** Shows what page fields say in place of their names, which stay in the text. */
export const PageFields = Extension.create<object, PageFieldStorage>({
  name: 'pageFields',
  addStorage: () => ({ values: {} }),
  addKeyboardShortcuts() {
    // A field goes as a whole.
    const take = (isBefore: boolean) => () => {
      const { state, view } = this.editor
      const { $from, empty, from } = state.selection
      const text = $from.parent.textContent
      const found = isBefore
        ? fieldBefore.exec(text.slice(0, $from.parentOffset))
        : fieldAfter.exec(text.slice($from.parentOffset))
      if (!empty || !found) return false
      const size = found[0].length
      view.dispatch(isBefore ? state.tr.delete(from - size, from) : state.tr.delete(from, from + size))
      return true
    }
    return { Backspace: take(true), Delete: take(false) }
  },
  addProseMirrorPlugins() {
    const { storage } = this
    return [
      new Plugin({
        key: new PluginKey('pageFields'),
        props: {
          decorations({ doc }) {
            const drawn: Decoration[] = []
            doc.descendants((node, position) => {
              for (const found of node.text?.matchAll(pageFields) ?? []) {
                const field = found[1]?.toLowerCase() ?? ''
                const start = position + found.index
                const words = storage.values[field] ?? ''
                const draw = () => {
                  const element = Object.assign(document.createElement('span'), { textContent: words })
                  element.dataset.pageField = field
                  return element
                }
                drawn.push(
                  Decoration.inline(start, start + found[0].length, { style: 'display:none' }),
                  Decoration.widget(start, draw, { side: 1, key: `${field} ${words}` }),
                )
              }
            })
            return DecorationSet.create(doc, drawn)
          },
        },
      }),
    ]
  },
})

/** One line of plain text. */
export const lineNodes = [
  Node.create({ name: 'doc', topNode: true, content: 'line' }),
  Node.create({ name: 'line', content: 'text*', parseHTML: () => [{ tag: 'p' }], renderHTML: () => ['p', 0] }),
  Node.create({ name: 'text' }),
]
