import { type Editor, Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { type EditorState, Plugin, PluginKey, TextSelection, type Transaction } from '@tiptap/pm/state'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import { showSelection } from '~/shared/writing/editor/showSelection'
import { createFinder, type FindRules, type Match } from './findText'

export type Search = FindRules & {
  matches: Match[]
  /** -1 while none is the current one. */
  current: number
  find: (doc: Node) => Match[]
  marks: DecorationSet
}

const key = new PluginKey<Search | undefined>('find')

/** What the person searches for, and where it stands. */
export const searchOf = (state: EditorState): Search | undefined => key.getState(state)

export function buildFindHighlights(doc: Node, matches: Match[], current: number): DecorationSet {
  const marks = matches.flatMap(({ from, to }, index) =>
    from >= 0 && from < to && to <= doc.content.size
      ? [Decoration.inline(from, to, { class: index === current ? 'find-highlight-current' : 'find-highlight' })]
      : [],
  )
  return marks.length ? DecorationSet.create(doc, marks) : DecorationSet.empty
}

type Told = { rules: FindRules | undefined } | { current: number }

function searchAgain(search: Search, doc: Node, current = search.current): Search {
  const matches = search.find(doc)
  const kept = Math.min(current, matches.length - 1)
  return { ...search, matches, current: kept, marks: buildFindHighlights(doc, matches, kept) }
}

function follow(tr: Transaction, search: Search | undefined): Search | undefined {
  const told: Told | undefined = tr.getMeta(key)
  if (told && 'rules' in told) {
    if (!told.rules?.query) return undefined
    const begun = { ...told.rules, matches: [], current: 0, find: createFinder(told.rules), marks: DecorationSet.empty }
    const matches = begun.find(tr.doc)
    const next = matches.findIndex(({ from }) => from >= tr.selection.from)
    return searchAgain(begun, tr.doc, Math.max(next, 0))
  }
  if (!search) return undefined
  if (told) return searchAgain(search, tr.doc, told.current)
  return tr.docChanged ? searchAgain(search, tr.doc) : search
}

/** Marks what is searched for. The document itself stays as it is. */
export const FindInText = Extension.create({
  name: 'findInText',
  addProseMirrorPlugins: () => [
    new Plugin<Search | undefined>({
      key,
      state: { init: () => undefined, apply: follow },
      props: { decorations: (state) => searchOf(state)?.marks },
    }),
  ],
})

function show(editor: Editor, tr: Transaction, match: Match | undefined): void {
  if (match) tr.setSelection(TextSelection.create(tr.doc, match.from, match.to))
  editor.view.dispatch(tr)
  if (match) showSelection(editor)
}

/** Searches anew, from the caret on; without rules the search ends. */
export function searchText(editor: Editor, rules: FindRules | undefined): void {
  editor.view.dispatch(editor.state.tr.setMeta(key, { rules }))
  const search = searchOf(editor.state)
  if (search) show(editor, editor.state.tr, search.matches[search.current])
}

/** Goes on to the next match, or back to the one before, around the ends. */
export function stepToMatch(editor: Editor, step: 1 | -1): void {
  const search = searchOf(editor.state)
  if (!search?.matches.length) return
  const current = (search.current + step + search.matches.length) % search.matches.length
  show(editor, editor.state.tr.setMeta(key, { current }), search.matches[current])
}

/** The new words look as the old ones did: bold, coloured, linked. */
function replace(tr: Transaction, { from, to }: Match, words: string): void {
  const marks = tr.doc.nodeAt(from)?.marks ?? []
  if (words) tr.replaceWith(from, to, tr.doc.type.schema.text(words, marks))
  else tr.delete(from, to)
}

/** The next match takes the place of the replaced one. */
export function replaceCurrentMatch(editor: Editor, words: string): void {
  const search = searchOf(editor.state)
  const match = search?.matches[search.current]
  if (!match || !editor.isEditable) return
  const { tr, doc } = editor.state
  replace(tr, match, words)
  editor.view.dispatch(tr)
  const next = searchOf(editor.state)
  // Where it is only suggested, the old words stand beside the new ones.
  const end = match.to + editor.state.doc.content.size - doc.content.size
  const after = next?.matches.findIndex(({ from }) => from >= end) ?? -1
  const current = after === -1 ? (next?.matches.length ?? 0) - 1 : after
  if (next) show(editor, editor.state.tr.setMeta(key, { current }), next.matches[current])
}

/** All at once, which one undo takes back. Answers how many. */
export function replaceAllMatches(editor: Editor, words: string): number {
  const matches = searchOf(editor.state)?.matches ?? []
  if (!matches.length || !editor.isEditable) return 0
  const { tr } = editor.state
  for (const match of matches.toReversed()) replace(tr, match, words)
  editor.view.dispatch(tr)
  return matches.length
}
