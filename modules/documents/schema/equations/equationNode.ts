import { type Editor, Node } from '@tiptap/core'
import { type EditorState, NodeSelection } from '@tiptap/pm/state'
import { drawEquation } from '~/shared/writing/document/equations'
import { createObservable, type Observable } from '~/shared/editor/observable'

declare module '@tiptap/core' {
  interface Storage {
    /** Whether the source of the chosen equation is being written. */
    equation: { isOpen: Observable<boolean> }
  }
}

export type EquationAttributes = { latex: string; display: 'inline' | 'block' }

/** The chosen equation. */
export function equationAt({ selection }: EditorState): EquationAttributes | undefined {
  const isEquation = selection instanceof NodeSelection && selection.node.type.name === 'equation'
  return isEquation ? (selection.node.attrs as EquationAttributes) : undefined
}

/** An equation written in LaTeX, in its line or on one of its own. */
export const EquationNode = Node.create<object, { isOpen: Observable<boolean> }>({
  name: 'equation',
  group: 'inline',
  inline: true,
  atom: true,
  addStorage: () => ({ isOpen: createObservable(false) }),
  addAttributes: () => ({
    latex: {
      default: '',
      parseHTML: (element) => element.dataset.latex ?? '',
      renderHTML: ({ latex }) => ({ 'data-latex': latex }),
    },
    display: {
      default: 'inline',
      parseHTML: (element) => (element.dataset.display === 'block' ? 'block' : 'inline'),
      renderHTML: ({ display }) => ({ 'data-display': display }),
    },
  }),
  parseHTML: () => [{ tag: 'span[data-latex]' }],
  renderHTML: ({ node, HTMLAttributes }) => ['span', { class: 'equation-node', ...HTMLAttributes }, node.attrs.latex],
  renderText: ({ node }) => node.attrs.latex,
  addNodeView() {
    const { storage } = this
    return ({ node, editor, getPos }) => {
      const dom = document.createElement('span')
      dom.className = 'equation-node'
      dom.contentEditable = 'false'
      const draw = ({ latex, display }: EquationAttributes) => {
        if (dom.dataset.latex === latex && dom.dataset.display === display) return
        Object.assign(dom.dataset, { latex, display })
        // It is higher now than its source was.
        drawEquation(dom, () => editor.storage.pageBreakSpacer?.plan(true))
      }
      draw(node.attrs as EquationAttributes)
      dom.addEventListener('click', () => {
        const at = getPos()
        if (at === undefined || !editor.isEditable) return
        editor.view.dispatch(editor.state.tr.setSelection(NodeSelection.create(editor.state.doc, at)))
        storage.isOpen.set(true)
      })
      return {
        dom,
        update(next) {
          if (next.type !== node.type) return false
          draw(next.attrs as EquationAttributes)
          return true
        },
        ignoreMutation: () => true,
      }
    }
  },
  addKeyboardShortcuts() {
    return {
      Enter: ({ editor }) => {
        if (!equationAt(editor.state)) return false
        this.storage.isOpen.set(true)
        return true
      },
    }
  },
})

/** Begins an equation at the caret. */
export function insertEquation({ state, view, schema, storage }: Editor): void {
  const { equation } = schema.nodes
  const { $from, from } = state.selection
  if (!equation || !$from.parent.type.contentMatch.matchType(equation)) return
  const tr = state.tr.replaceSelectionWith(equation.create(), false)
  view.dispatch(tr.setSelection(NodeSelection.create(tr.doc, from)).scrollIntoView())
  storage.equation.isOpen.set(true)
}
