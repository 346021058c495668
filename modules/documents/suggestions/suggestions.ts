import type { Node } from '@tiptap/pm/model'
import { type EditorState, TextSelection, type Transaction } from '@tiptap/pm/state'
import { type SuggestionKind, type SuggestionOrigin, suggestionOn } from './suggestionMarks'

type Range = { from: number; to: number }
export type Suggestion = SuggestionOrigin & { kind: SuggestionKind; ranges: Range[] }
type Marked = Range & { kind: SuggestionKind; origin: SuggestionOrigin }

/** Says of a change that it settles suggestions, and is none itself. */
export const trackChangesApply = 'trackChangesApply'

const kinds: SuggestionKind[] = ['suggestionInsert', 'suggestionDelete']

/** Blocks never change: only those that were written in are looked through again. */
const known = new WeakMap<Node, Marked[]>()

/** The marked words within a node, with their places counted from its inside. */
function markedIn(node: Node): Marked[] {
  const before = known.get(node)
  if (before) return before
  const found: Marked[] = []
  node.forEach((child, from) => {
    for (const kind of kinds) {
      const mark = suggestionOn(child, kind)
      if (mark) found.push({ kind, origin: mark.attrs as SuggestionOrigin, from, to: from + child.nodeSize })
    }
    if (!child.isLeaf)
      for (const inner of markedIn(child))
        found.push({ ...inner, from: from + 1 + inner.from, to: from + 1 + inner.to })
  })
  known.set(node, found)
  return found
}

const listed = new WeakMap<Node, Suggestion[]>()

/** Everything that is proposed in a text, in its order. */
export function suggestionsIn(doc: Node): Suggestion[] {
  const before = listed.get(doc)
  if (before) return before
  const found = new Map<string, Suggestion>()
  for (const { kind, origin, from, to } of markedIn(doc)) {
    const key = `${kind} ${origin.suggestionId}`
    const suggestion = found.get(key) ?? { ...origin, kind, ranges: [] }
    const last = suggestion.ranges.at(-1)
    if (last?.to === from) last.to = to
    else suggestion.ranges.push({ from, to })
    found.set(key, suggestion)
  }
  const all = [...found.values()]
  listed.set(doc, all)
  return all
}

/** The suggestion at a place. Where one crosses out what another one adds, it is the first to be decided. */
export function suggestionAt(doc: Node, position: number): Suggestion | undefined {
  const isThere = ({ ranges }: Suggestion) => ranges.some(({ from, to }) => from <= position && position <= to)
  return suggestionsIn(doc)
    .filter(isThere)
    .toSorted((one, other) => one.kind.localeCompare(other.kind))[0]
}

/** Takes words out, with the lines that held nothing else. */
function takeOut(tr: Transaction, { from, to }: Range): void {
  const end = tr.doc.resolve(to)
  const isWhole = tr.doc.resolve(from).parentOffset === 0 && end.parentOffset === end.parent.content.size
  tr.delete(from, to)
  const place = tr.doc.resolve(from)
  if (!isWhole || !place.parent.isTextblock || place.parent.content.size > 0) return
  let { depth } = place
  while (depth > 1 && place.node(depth - 1).childCount === 1 && !place.node(depth - 1).type.spec.tableRole) depth -= 1
  const around = place.node(depth - 1)
  const index = place.index(depth - 1)
  if (around.childCount > 1 && around.canReplace(index, index + 1)) tr.delete(place.before(depth), place.after(depth))
}

/** Ranges between which nothing stands but the edges of lines become one, so that the lines join again. */
function joined(doc: Node, ranges: Range[]): Range[] {
  const all: Range[] = []
  for (const range of ranges) {
    const last = all.at(-1)
    if (last && isOneStretch(doc, last, range)) last.to = range.to
    else all.push({ ...range })
  }
  return all
}

function isOneStretch(doc: Node, { from, to }: Range, next: Range): boolean {
  const [start, end] = [doc.resolve(from), doc.resolve(next.to)]
  return (
    start.sharedDepth(end.pos) >= 1 && !hasTable(doc, from, next.to) && doc.textBetween(to, next.from, '', '·') === ''
  )
}

function hasTable(doc: Node, from: number, to: number): boolean {
  let isFound = false
  doc.nodesBetween(from, to, ({ type }) => {
    isFound ||= type.spec.tableRole !== undefined
    return !isFound
  })
  return isFound
}

/** Accepts or rejects suggestions, all of them as one step. */
export function settleSuggestions(
  { tr, schema }: EditorState,
  suggestions: Suggestion[],
  isAccepted: boolean,
): Transaction {
  const stays = ({ kind }: Suggestion) => (kind === 'suggestionInsert') === isAccepted
  for (const suggestion of suggestions.filter(stays)) {
    const type = schema.marks[suggestion.kind]
    if (type) for (const { from, to } of suggestion.ranges) tr.removeMark(from, to, type)
  }
  const gone = suggestions.filter((suggestion) => !stays(suggestion)).flatMap(({ ranges }) => joined(tr.doc, ranges))
  // From the end, so that the places before stay where they are.
  let edge = Infinity
  for (const { from, to } of gone.toSorted((one, other) => other.from - one.from)) {
    if (from < edge) takeOut(tr, { from, to: Math.min(to, edge) })
    edge = Math.min(edge, from)
  }
  return tr.setMeta(trackChangesApply, true)
}

const startOf = ({ ranges }: Suggestion) => ranges[0]?.from ?? 0

/**
 * The next suggestion after the one that is chosen, or the one before it; behind the last one follows the first. Where old
 * words were settled, the new ones in their place come next: they begin at the caret.
 */
export function neighbourOf({ doc, selection }: EditorState, step: -1 | 1): Suggestion | undefined {
  const all = suggestionsIn(doc)
  const { from, to } = selection
  return step === 1
    ? (all.find((one) => startOf(one) >= to) ?? all[0])
    : (all.findLast((one) => startOf(one) < from) ?? all.at(-1))
}

/** Chooses the first words of a suggestion. */
export function showSuggestion({ tr }: EditorState, { ranges: [first] }: Suggestion): Transaction {
  return first ? tr.setSelection(TextSelection.create(tr.doc, first.from, first.to)) : tr
}
