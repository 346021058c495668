import { type Attributes, type Editor, Node } from '@tiptap/core'
import type { ResolvedPos } from '@tiptap/pm/model'
import { type EditorState, NodeSelection, Plugin, PluginKey, TextSelection } from '@tiptap/pm/state'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import { insertBlock } from '~/modules/documents/schema/insertBlock'
import { type TextBoxAttributes, textBoxStyles, usualTextBox } from './textBoxMarkup'
import { TextBoxView } from './TextBoxView'

const choices: Partial<Record<keyof TextBoxAttributes, string[]>> = {
  wrap: ['inline', 'square', 'behind', 'infront'],
  position: ['left', 'center', 'right', 'normal'],
}

function stored(name: keyof TextBoxAttributes): Attributes[string] {
  const usual = usualTextBox[name]
  const attribute = `data-${name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)}`
  return {
    default: usual,
    parseHTML: (element) => {
      const text = element.getAttribute(attribute)
      if (typeof usual === 'number') return text && Number.isFinite(Number(text)) ? Number(text) : usual
      if (name === 'fillColor') return text ?? usual
      return text && (choices[name]?.includes(text) ?? true) ? text : usual
    },
    renderHTML: ({ [name]: value }: Partial<TextBoxAttributes>) => ({ [attribute]: String(value) }),
  }
}

function depthOfBox(place: ResolvedPos): number | undefined {
  for (let { depth } = place; depth > 0; depth -= 1) if (place.node(depth).type.name === 'textBox') return depth
  return undefined
}

/** The text box that is chosen, or in which somebody writes. */
export function textBoxAt({ selection }: EditorState): { position: number; attributes: TextBoxAttributes } | undefined {
  if (selection instanceof NodeSelection && selection.node.type.name === 'textBox')
    return { position: selection.from, attributes: selection.node.attrs as TextBoxAttributes }
  const { $from } = selection
  const depth = depthOfBox($from)
  if (depth === undefined) return undefined
  return { position: $from.before(depth), attributes: $from.node(depth).attrs as TextBoxAttributes }
}

/** A framed text of its own, beside the rest of the text, over it or behind it. */
export const TextBoxNode = Node.create({
  name: 'textBox',
  group: 'block',
  content: 'paragraph+',
  isolating: true,
  defining: true,
  draggable: false,
  addAttributes: () =>
    Object.fromEntries((Object.keys(usualTextBox) as (keyof TextBoxAttributes)[]).map((name) => [name, stored(name)])),
  parseHTML: () => [{ tag: 'div[data-type="text-box"]', contentElement: '.aw-textbox-body' }],
  renderHTML({ node, HTMLAttributes }) {
    const { box, body } = textBoxStyles(node.attrs as TextBoxAttributes)
    const own = { 'data-type': 'text-box', ...HTMLAttributes, style: box }
    return ['div', own, ['div', { class: 'aw-textbox-body', style: body }, 0]]
  },
  addNodeView() {
    return ({ node, getPos }) => new TextBoxView(this.editor, node, getPos)
  },
  addProseMirrorPlugins: () => [
    new Plugin({
      key: new PluginKey('chosenTextBox'),
      props: {
        decorations(state) {
          const box = textBoxAt(state)
          const node = box && state.doc.nodeAt(box.position)
          if (!box || !node) return null
          const chosen = Decoration.node(box.position, box.position + node.nodeSize, { class: 'is-chosen' })
          return DecorationSet.create(state.doc, [chosen])
        },
      },
    }),
  ],
  addKeyboardShortcuts: () => ({
    Escape({ editor }) {
      const box = textBoxAt(editor.state)
      if (!box) return false
      const { doc, tr } = editor.state
      const end = box.position + (doc.nodeAt(box.position)?.nodeSize ?? 0)
      editor.view.dispatch(tr.setSelection(TextSelection.near(doc.resolve(end))))
      return true
    },
  }),
})

/** Puts a box beside the text below the caret, to be written in. */
export function insertTextBox(editor: Editor): void {
  const { textBox, paragraph } = editor.schema.nodes
  if (!textBox || !paragraph || textBoxAt(editor.state)) return
  insertBlock(editor, textBox.create({ wrap: 'square' }, paragraph.create()), ({ doc }, start) =>
    TextSelection.near(doc.resolve(start + 2)),
  )
}

/** Changes the text box with the caret. */
export function changeTextBox({ state, view }: Editor, changes: Partial<TextBoxAttributes>): void {
  const box = textBoxAt(state)
  if (!box) return
  const { tr } = state
  for (const [name, value] of Object.entries(changes)) tr.setNodeAttribute(box.position, name, value)
  view.dispatch(tr)
}

export function deleteTextBox({ state, view }: Editor): void {
  const box = textBoxAt(state)
  const node = box && state.doc.nodeAt(box.position)
  if (box && node) view.dispatch(state.tr.delete(box.position, box.position + node.nodeSize).scrollIntoView())
  view.focus()
}
