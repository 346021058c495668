import { type Editor, Extension, Node } from '@tiptap/core'
import type { Node as ProseNode } from '@tiptap/pm/model'
import { type EditorState, Plugin, TextSelection, type Transaction } from '@tiptap/pm/state'
import { copiedText } from './copiedText'
import { drawSection, staysInView } from './sectionView'

/** What a section has that sets none of it itself. */
export const newSection = {
  headerText: '',
  footerText: '',
  pageNumberStart: null,
  orientation: 'portrait',
  marginTop: null,
  marginBottom: null,
  marginLeft: null,
  marginRight: null,
}

const stored = (name: string) => `data-${name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)}`

/** As a value of the kind that the attribute has: numbers are read as numbers. */
const sectionAttribute = (name: string, usual: string | number | null) => ({
  default: usual,
  parseHTML: (element: HTMLElement) => {
    const text = element.getAttribute(stored(name))
    return text === null ? usual : typeof usual === 'string' ? text : Number(text)
  },
  renderHTML: ({ [name]: value }: Record<string, unknown>) => (value === usual ? {} : { [stored(name)]: value }),
})

export const DocumentRoot = Node.create({ name: 'doc', topNode: true, content: 'section+ notes?' })

export const Section = Node.create({
  name: 'section',
  content: 'block+',
  addAttributes: () => ({
    ...Object.fromEntries(Object.entries(newSection).map(([name, usual]) => [name, sectionAttribute(name, usual)])),
    /** Goes on with the section before it: a long text is held in pieces, of which the browser draws those in view. */
    continues: { default: false, rendered: false },
  }),
  parseHTML: () => [{ tag: 'section' }],
  renderHTML: ({ HTMLAttributes }) => ['section', HTMLAttributes, 0],
  // The height of a piece out of view is written to its element, which is no change of the text.
  addNodeView: () => drawSection,
})

/** Where the text ends, within its last section: behind it stand the notes. */
export function endOfText({ content, lastChild }: ProseNode): number {
  return content.size - (lastChild?.type.name === 'notes' ? lastChild.nodeSize : 0) - 1
}

/** Where the text ends with a table or the like, a line follows to write on. */
export function keepLineAtEnd({ state, view, isEditable }: Editor): void {
  const { doc, schema, tr } = state
  const last = doc.resolve(endOfText(doc)).nodeBefore
  const line = schema.nodes.paragraph?.create()
  if (isEditable && line && (last?.isAtom || last?.type.spec.isolating)) view.dispatch(tr.insert(endOfText(doc), line))
}

type Edge = { before: number; after: number }

/** Joins the lines on both sides of an edge between two sections. The rest of both sections stays in its place. */
function joinLines({ doc, tr }: EditorState, { before, after }: Edge): Transaction | undefined {
  const [end, start] = [doc.resolve(before), doc.resolve(after)]
  if (!end.parent.isTextblock || !start.parent.isTextblock) return undefined
  const { content } = start.parent
  const isLast = start.depth === 2 && start.node(1).childCount === 1
  // An item that loses its only line goes too, and so does a section.
  let depth = start.depth
  while (depth > 1 && start.node(depth - 1).childCount === 1) depth -= 1
  tr.delete(start.before(isLast ? 1 : depth), start.after(isLast ? 1 : depth))
  tr.insert(before, content)
  return tr.setSelection(TextSelection.create(tr.doc, before)).scrollIntoView()
}

function joinAcross({ state, view }: Editor, step: -1 | 1): boolean {
  const { $from, empty } = state.selection
  if (!empty) return false
  const isAtEdge =
    step === -1 ? $from.pos === $from.start(1) + $from.depth - 1 : $from.pos === $from.end(1) - $from.depth + 1
  if (!isAtEdge) return false
  const edge = step === -1 ? $from.before(1) : $from.after(1)
  if (edge <= 0 || edge >= state.doc.content.size) return false
  // Beyond the text there are its notes.
  if (state.doc.resolve(edge).nodeAfter?.type.name !== 'section') return true
  const other = TextSelection.findFrom(state.doc.resolve(edge), step, true)
  if (!other) return false
  const tr = joinLines(
    state,
    step === -1 ? { before: other.to, after: $from.pos } : { before: $from.pos, after: other.from },
  )
  if (!tr) return false
  view.dispatch(tr)
  return true
}

/** Backspace and Delete know no edge between sections: the lines join, as everywhere. ⌘Enter begins a new page. */
export const SectionKeys = Extension.create({
  name: 'sectionKeys',
  priority: 200,
  addKeyboardShortcuts: () => ({
    Backspace: ({ editor }) => joinAcross(editor, -1),
    Delete: ({ editor }) => joinAcross(editor, 1),
    'Mod-Enter': ({ editor }) =>
      !['table', 'notes', 'textBox'].some((name) => editor.isActive(name)) && editor.commands.setHorizontalRule(),
  }),
  addProseMirrorPlugins() {
    return [
      new Plugin({
        props: {
          transformCopied: (slice, { state }) => copiedText(slice, state.doc),
          handleScrollToSelection: () => staysInView(this.editor),
        },
      }),
    ]
  },
})
