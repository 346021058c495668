import type { Editor } from '@tiptap/core'
import { type Attrs, Fragment, type Node, type ResolvedPos } from '@tiptap/pm/model'
import { type EditorState, Selection, TextSelection, type Transaction } from '@tiptap/pm/state'
import { rebuildBlocks } from './rebuildBlocks'

export type ListName = 'bulletList' | 'orderedList'
type Dispatch = ((tr: Transaction) => void) | undefined

const isList = (node: Node) => node.type.name === 'bulletList' || node.type.name === 'orderedList'

/** How deep the item around a position lies in the document; 0 outside of lists. */
export function itemDepth(place: ResolvedPos): number {
  for (let depth = place.depth; depth > 0; depth -= 1) if (place.node(depth).type.name === 'listItem') return depth
  return 0
}

/** The list around the caret. */
export function listAround({ selection: { $from } }: EditorState): Node | undefined {
  const depth = itemDepth($from)
  return depth ? $from.node(depth - 1) : undefined
}

/** Makes one list of everything that is chosen, whatever it was. */
export const wrapInList =
  (name: ListName, attributes: Attrs = {}) =>
  (state: EditorState, dispatch?: Dispatch): boolean =>
    rebuildBlocks(
      state,
      ({ blocks }) => {
        const { listItem, paragraph, [name]: list } = state.schema.nodes
        if (!listItem || !paragraph || !list) return undefined
        const items = blocks.flatMap((block) => {
          if (isList(block)) return block.children
          if (!block.isTextblock) return []
          return listItem.create(null, paragraph.create({ textAlign: block.attrs.textAlign }, block.content))
        })
        // Tables and pictures among the lines are not given up for a list.
        const isWhole = blocks.every((block) => isList(block) || block.isTextblock)
        const start = blocks.find(isList)?.attrs.start
        return isWhole && items.length
          ? [list.create({ ...(name === 'orderedList' && start && { start }), ...attributes }, items)]
          : undefined
      },
      dispatch,
    )

/** Takes the chosen items out of their list, as plain paragraphs. What comes before and after stays a list. */
export const unwrapItems = (state: EditorState, dispatch?: Dispatch): boolean =>
  rebuildBlocks(
    state,
    ({ blocks, isChosen }) => {
      if (!blocks.some(isList)) return undefined
      let at = 0
      return blocks.flatMap((block) => {
        const start = at
        at += block.nodeSize
        if (!isList(block)) return block
        const parts: Node[] = []
        let rest: Node[] = []
        const close = () => {
          if (rest.length) parts.push(block.copy(Fragment.from(rest)))
          rest = []
        }
        block.forEach((item, offset) => {
          if (!isChosen(item, start + 1 + offset)) rest.push(item)
          else {
            close()
            parts.push(...item.children)
          }
        })
        close()
        return parts
      })
    },
    dispatch,
  )

type ChangeItem = (item: Node, index: number, range: { fromIndex: number; toIndex: number }) => Node | null | undefined

/** Rewrites items of the list around the selection in one step. Says whether any was changed. */
export function transformListItems(
  editor: Editor,
  range: { from: number; to: number } | null,
  change: ChangeItem,
): boolean {
  const { tr } = editor.state
  if (range && Number.isFinite(range.from) && Number.isFinite(range.to)) {
    tr.setSelection(TextSelection.between(tr.doc.resolve(range.from), tr.doc.resolve(range.to)))
  }
  const { $from, $to, anchor, head } = tr.selection
  const depth = itemDepth($from)
  if (!depth) return false
  const list = $from.node(depth - 1)
  const fromIndex = $from.index(depth - 1)
  const toIndex = itemDepth($to) === depth && $to.node(depth - 1) === list ? $to.index(depth - 1) : fromIndex
  let isChanged = false
  const items = list.children.map((item, index) => {
    const changed = item.type.name === 'listItem' ? change(item, index, { fromIndex, toIndex }) : undefined
    isChanged ||= Boolean(changed)
    return changed ?? item
  })
  if (!isChanged) return false
  const start = $from.before(depth - 1)
  tr.replaceWith(start, start + list.nodeSize, list.copy(Fragment.from(items)))
  const end = tr.doc.content.size
  tr.setSelection(TextSelection.between(tr.doc.resolve(Math.min(anchor, end)), tr.doc.resolve(Math.min(head, end))))
  editor.view.dispatch(tr)
  return true
}

/** Moves the chosen items deeper or further out. The first item of a list has nothing to stand below. */
export function moveItems(editor: Editor, step: 1 | -1): boolean {
  return transformListItems(editor, null, (item, index, { fromIndex, toIndex }) => {
    if (index < fromIndex || index > toIndex) return null
    const indent = Math.min(8, Math.max(0, Number(item.attrs.indent) + step))
    return indent === item.attrs.indent ? null : item.type.create({ ...item.attrs, indent }, item.content, item.marks)
  })
}

/** Enter begins the next item; on an empty one it goes a level out, and at last out of the list. */
export function splitItem(editor: Editor): boolean {
  const { state, view } = editor
  const { $from, $to } = state.selection
  const depth = itemDepth($from)
  if (!depth || !$from.parent.isTextblock || !$from.sameParent($to)) return false
  const item = $from.node(depth)
  if (item.childCount === 1 && item.firstChild?.content.size === 0) {
    return item.attrs.indent ? moveItems(editor, -1) : unwrapItems(state, view.dispatch)
  }
  const tr = state.tr.deleteSelection()
  const next = { type: item.type, attrs: { ...item.attrs, blockId: null } }
  tr.split(tr.selection.from, $from.depth - depth + 1, [next, { type: $from.parent.type, attrs: $from.parent.attrs }])
  view.dispatch(tr.scrollIntoView())
  return true
}

/** Backspace before the first letter of an item takes it out of the list. */
export function backOutOfList({ state, view }: Editor): boolean {
  const { $from, empty } = state.selection
  const depth = itemDepth($from)
  if (!empty || !depth || $from.parentOffset > 0 || $from.index(depth) > 0) return false
  return unwrapItems(state, view.dispatch)
}

/** The place in a list nearest to a position at which text can be written. */
export function nearestListTextSelection(doc: Node, position: number): TextSelection | undefined {
  const place = doc.resolve(Math.min(Math.max(position, 0), doc.content.size))
  const isInList = (selection: Selection | null): selection is TextSelection =>
    selection instanceof TextSelection && itemDepth(selection.$from) > 0
  if (place.parent.inlineContent) {
    const here = TextSelection.create(doc, place.pos)
    return isInList(here) ? here : undefined
  }
  const found = [Selection.findFrom(place, -1, true), Selection.findFrom(place, 1, true)].filter(isInList)
  const distance = ({ from }: TextSelection) => Math.abs(from - position)
  return found.toSorted((first, second) => distance(first) - distance(second))[0]
}
