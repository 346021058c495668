import type { Editor } from '@tiptap/core'
import type { EditorState } from '@tiptap/pm/state'
import {
  itemDepth,
  listAround,
  type ListName,
  moveItems,
  unwrapItems,
  wrapInList,
} from '~/modules/documents/schema/listCommands'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

/** How a list marks its items: on the top level alone, or on all levels at once. */
export type ListLook = { style?: string; scheme?: string; sample: string }

export const listLooks: Record<ListName, ListLook[]> = {
  bulletList: [
    { style: 'disc', sample: '•' },
    { style: 'circle', sample: '◦' },
    { style: 'square', sample: '▪' },
    { style: 'star', sample: '✦' },
    { style: 'diamond', sample: '❖' },
    { style: 'arrow', sample: '➤' },
    { style: 'check', sample: '✓' },
    { scheme: 'symbol', sample: '❖ ➤ ▪' },
    { scheme: 'bullet-classic', sample: '• ◦ ▪' },
  ],
  orderedList: [
    { style: 'decimal', sample: '1.' },
    { style: 'decimal-paren', sample: '1)' },
    { style: 'lower-alpha', sample: 'a.' },
    { style: 'lower-alpha-paren', sample: 'a)' },
    { style: 'upper-alpha', sample: 'A.' },
    { style: 'lower-roman', sample: 'i.' },
    { style: 'upper-roman', sample: 'I.' },
    { scheme: 'legal', sample: '1. 1.1.' },
    { scheme: 'legal-plain', sample: '1 1.1' },
    { scheme: 'paren', sample: '1) a) i)' },
    { scheme: 'classic', sample: '1. a. i.' },
    { scheme: 'roman', sample: 'I. A. 1.' },
    { scheme: 'article', sample: 'Article I.' },
  ],
}

/** The list at the selection, by its kind and its look. */
export function listLookAt(state: EditorState): string {
  const list = listAround(state)
  return list ? `${list.type.name} ${list.attrs.listStyleType ?? list.attrs.listScheme ?? ''}` : ''
}

const isInHeading = ({ selection: { $from } }: EditorState) => $from.parent.type.name === 'heading'

function tellHeading(): void {
  const title = translations.t('editor:ribbon.convertToNormalFirst', 'Convert to normal text first to apply a list.')
  showToast({ kind: 'info', title })
}

/** Gives the list at the selection another look, or makes one of what is chosen. "none" ends a list of this kind. */
export function pickListLook(editor: Editor, name: ListName, look: Omit<ListLook, 'sample'> | 'none'): void {
  const { state, view } = editor
  const list = listAround(state)
  if (isInHeading(state)) tellHeading()
  else if (look === 'none') {
    if (list?.type.name === name) unwrapItems(state, view.dispatch)
  } else {
    const attributes = { listStyleType: look.style ?? null, listScheme: look.scheme ?? null, listLevelFormats: null }
    if (list?.type.name === name) {
      const at = state.selection.$from.before(itemDepth(state.selection.$from) - 1)
      view.dispatch(state.tr.setNodeMarkup(at, null, { ...list.attrs, ...attributes }))
    } else wrapInList(name, attributes)(state, view.dispatch)
  }
  view.focus()
}

/** Turns a list on, or off where there is one of this kind. */
export function toggleList(editor: Editor, name: ListName): void {
  pickListLook(editor, name, listAround(editor.state)?.type.name === name ? 'none' : {})
}

/** Moves what is chosen a step further in or out: items of a list by a level, paragraphs by an indent. */
export function changeIndent(editor: Editor, step: 1 | -1): void {
  const { state, view } = editor
  const { $from, from, to } = state.selection
  if (itemDepth($from)) moveItems(editor, step)
  else {
    const { tr } = state
    state.doc.nodesBetween(from, to, (node, at) => {
      const indent = Math.max(0, Number(node.attrs.indent) + step)
      if (node.type.name === 'paragraph' && indent !== node.attrs.indent) tr.setNodeAttribute(at, 'indent', indent)
      return !node.isTextblock
    })
    if (tr.docChanged) view.dispatch(tr)
  }
  view.focus()
}
