import { type Editor, Extension } from '@tiptap/core'
import { Selection, TextSelection } from '@tiptap/pm/state'
import { endOfText, keepLineAtEnd } from './sections'

/** Where the keys lead that go to the beginning or the end of the text. In a note they stay in it. */
function goToEdge(editor: Editor, isEnd: boolean, extendsSelection = false): boolean {
  const { $anchor, $head } = editor.state.selection
  if ($head.depth > 0 && $head.node(1).type.name === 'notes') return false
  if (isEnd && !extendsSelection) keepLineAtEnd(editor)
  const { doc, tr } = editor.state
  const edge = isEnd ? Selection.near(doc.resolve(endOfText(doc)), -1) : Selection.atStart(doc)
  tr.setSelection(extendsSelection ? TextSelection.between($anchor, edge.$head) : edge)
  editor.view.dispatch(tr.scrollIntoView())
  return true
}

/** An arrow leaves what was selected over several sections at one of its ends. */
function leaveSelection({ state, view }: Editor, isEnd: boolean): boolean {
  const { doc, selection, tr } = state
  const { $from, $to, from, to } = selection
  if ($from.index(0) === $to.index(0)) return false
  const end = doc.resolve(Math.min(to, endOfText(doc)))
  tr.setSelection(isEnd ? Selection.near(end, -1) : Selection.near(doc.resolve(from), 1))
  view.dispatch(tr.scrollIntoView())
  return true
}

const isRightToLeft = ({ view }: Editor) => getComputedStyle(view.dom).direction === 'rtl'

/** Browsers stop on their way to a section that is not drawn, as it is out of view: what is typed then stands in the middle. */
export const EdgeKeys = Extension.create({
  name: 'edgeKeys',
  addKeyboardShortcuts: () => ({
    'Mod-End': ({ editor }) => goToEdge(editor, true),
    'Mod-Home': ({ editor }) => goToEdge(editor, false),
    'Shift-Mod-End': ({ editor }) => goToEdge(editor, true, true),
    'Shift-Mod-Home': ({ editor }) => goToEdge(editor, false, true),
    'Meta-ArrowDown': ({ editor }) => goToEdge(editor, true),
    'Meta-ArrowUp': ({ editor }) => goToEdge(editor, false),
    'Shift-Meta-ArrowDown': ({ editor }) => goToEdge(editor, true, true),
    'Shift-Meta-ArrowUp': ({ editor }) => goToEdge(editor, false, true),
    ArrowDown: ({ editor }) => leaveSelection(editor, true),
    ArrowUp: ({ editor }) => leaveSelection(editor, false),
    ArrowRight: ({ editor }) => leaveSelection(editor, !isRightToLeft(editor)),
    ArrowLeft: ({ editor }) => leaveSelection(editor, isRightToLeft(editor)),
  }),
})
