import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { scrollEditorToPosition } from '~/modules/documents/pages/scrollToPosition'
import { finderOf } from '~/modules/documents/schema/findNodes'

const bookmarksIn = finderOf('bookmark')

/** All named places of a text, in its order. */
export const bookmarksOf = (doc: Node): { name: string; position: number }[] =>
  bookmarksIn(doc).map(({ node, position }) => ({ name: String(node.attrs.name), position }))

const placeOf = (doc: Node, name: string) => bookmarksOf(doc).find((one) => one.name === name)?.position

/** Names the place at the caret. A place that had this name before loses it. */
export function setBookmark({ state, view, schema }: Editor, name: string): boolean {
  const { $to } = state.selection
  const { bookmark } = schema.nodes
  if (!bookmark || !$to.parent.type.contentMatch.matchType(bookmark)) return false
  const tr = state.tr.insert($to.pos, bookmark.create({ name }))
  const before = placeOf(state.doc, name)
  if (before !== undefined) tr.delete(tr.mapping.map(before), tr.mapping.map(before) + 1)
  view.dispatch(tr)
  return true
}

/** Puts the caret at a named place. Says whether there is one. */
export function goToBookmark(editor: Editor, name: string): boolean {
  const position = placeOf(editor.state.doc, name)
  if (position !== undefined) scrollEditorToPosition(editor, position)
  return position !== undefined
}

export function deleteBookmark({ state, view }: Editor, name: string): boolean {
  const position = placeOf(state.doc, name)
  if (position !== undefined) view.dispatch(state.tr.delete(position, position + 1))
  return position !== undefined
}
