import { combineTransactionSteps, type Editor, Extension, getChangedRanges } from '@tiptap/core'
import { Fragment, type Mark, type MarkType, type Node, type ResolvedPos, Slice } from '@tiptap/pm/model'
import { type EditorState, Plugin, PluginKey, Selection, TextSelection, type Transaction } from '@tiptap/pm/state'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { showSelection } from '~/shared/writing/editor/showSelection'
import { suggestionOn } from './suggestionMarks'
import { neighbourOf, showSuggestion, suggestionAt, trackChangesApply } from './suggestions'

type TrackChanges = {
  /** While it is on, what is written here is a suggestion, and nothing of the text goes. */
  enabled: boolean
  author: { id: string; name: string }
  /** Whether the suggestion with the caret shows its card. */
  isOpen: Observable<boolean>
}

declare module '@tiptap/core' {
  interface Storage {
    trackChanges: TrackChanges
  }
}

type Range = { from: number; to: number }

/** Where lines were parted while suggesting: there, and nowhere else, Backspace joins them again. */
const key = new PluginKey<number[]>('trackChanges')

/** Only what somebody enters here is a suggestion: no undo, no colleague's words, nothing that follows the text by itself. */
const isEntered = (tr: Transaction) =>
  tr.docChanged &&
  [trackChangesApply, 'appendedTransaction', 'addToHistory', 'history$', 'y-sync$', 'preventUpdate'].every(
    (name) => tr.getMeta(name) === undefined,
  )

const isOwn = (node: Node, { id }: TrackChanges['author']) =>
  suggestionOn(node, 'suggestionInsert')?.attrs.authorId === id

/** The text of a range, and a sign for all else that stands in lines: what differs in nothing but looks is the same. */
const wordsOf = (doc: Node, { from, to }: Range) => doc.textBetween(from, to, '\n', ({ type }) => `<${type.name}>`)

/** A suggestion goes on with the neighbouring one of the same person. */
function markFor(doc: Node, { from, to }: Range, type: MarkType, { id, name }: TrackChanges['author']): Mark {
  const neighbours = [doc.resolve(from).nodeBefore, doc.resolve(to).nodeAfter]
  const known = neighbours.flatMap((node) => (node && type.isInSet(node.marks)) || [])
  return (
    known.find(({ attrs }) => attrs.authorId === id) ??
    type.create({
      suggestionId: crypto.randomUUID(),
      author: name,
      authorId: id,
      createdAt: new Date().toISOString(),
    })
  )
}

/** Text that was deleted, crossed out. One's own suggestions are gone for good. */
function crossOut(text: Fragment, mark: Mark, author: TrackChanges['author']): Fragment {
  const left: Node[] = []
  text.forEach((node) => {
    if (!node.isInline) left.push(node.copy(crossOut(node.content, mark, author)))
    else if (!isOwn(node, author))
      left.push(node.mark(mark.type.isInSet(node.marks) ? node.marks : mark.addToSet(node.marks)))
  })
  return Fragment.from(left)
}

function hasWords(text: Fragment): boolean {
  let isFound = false
  text.descendants((node) => {
    isFound ||= node.isInline
    return !isFound
  })
  return isFound
}

/** Marks what was written, and puts back what was deleted for it. */
function suggestInstead(
  before: EditorState,
  { doc, tr }: EditorState,
  entered: Transaction,
  author: TrackChanges['author'],
) {
  const { suggestionInsert, suggestionDelete } = doc.type.schema.marks
  if (!suggestionInsert || !suggestionDelete) return null
  const changes = getChangedRanges(combineTransactionSteps(before.doc, [entered]))
  for (const { oldRange, newRange } of changes.toSorted((one, other) => other.newRange.from - one.newRange.from)) {
    if (wordsOf(before.doc, oldRange) === wordsOf(doc, newRange)) continue
    if (newRange.to > newRange.from) {
      tr.removeMark(newRange.from, newRange.to, suggestionDelete)
      const added = markFor(doc, newRange, suggestionInsert, author)
      doc.nodesBetween(newRange.from, newRange.to, (node, at) => {
        if (!node.isInline || isOwn(node, author)) return
        tr.addMark(Math.max(at, newRange.from), Math.min(at + node.nodeSize, newRange.to), added)
      })
    }
    const { content, openStart, openEnd } = before.doc.slice(oldRange.from, oldRange.to)
    const crossed = crossOut(content, markFor(before.doc, oldRange, suggestionDelete, author), author)
    if (!hasWords(crossed)) continue
    // Where all of the text went, an empty line has taken its place.
    const isEmptyLine =
      openStart === 0 && newRange.to > newRange.from && !hasWords(doc.slice(newRange.from, newRange.to).content)
    tr.replace(newRange.from, isEmptyLine ? newRange.to : newRange.from, new Slice(crossed, openStart, openEnd))
    const { empty, head } = before.selection
    if (empty && head === oldRange.to && newRange.to === newRange.from)
      tr.setSelection(TextSelection.create(tr.doc, newRange.from))
  }
  return tr.docChanged ? tr.setMeta(trackChangesApply, true) : null
}

/** The letter beside a place, or whatever else stands there in its line. */
function besides(place: ResolvedPos, step: -1 | 1): Range {
  const node = step === -1 ? place.nodeBefore : place.nodeAfter
  let size = node?.nodeSize ?? 0
  if (node?.text) {
    const letters = [...new Intl.Segmenter().segment(node.text)]
    size = letters.at(step === -1 ? -1 : 0)?.segment.length ?? 0
  }
  return step === -1 ? { from: place.pos - size, to: place.pos } : { from: place.pos, to: place.pos + size }
}

const isInList = (place: ResolvedPos) =>
  Array.from({ length: place.depth }, (_, depth) => place.node(depth)).some(({ type }) =>
    /^(list|task)Item$/.test(type.name),
  )

/** Behind what is crossed out already, seen from a caret. */
function passOver(caret: ResolvedPos, step: -1 | 1): ResolvedPos {
  const next = step === -1 ? caret.nodeBefore : caret.nodeAfter
  if (!next || !suggestionOn(next, 'suggestionDelete')) return caret
  return passOver(caret.doc.resolve(caret.pos + step * next.nodeSize), step)
}

/** Backspace and Delete with a caret. Says what they do, and nothing where the editor does what it always does. */
function deleteBeside({ doc, tr, selection }: EditorState, step: -1 | 1, parted: number[]): Transaction | undefined {
  const { $from: caret } = selection
  const { from, to } = besides(caret, step)
  if (to > from) return tr.delete(from, to).scrollIntoView()
  const beyond = Selection.findFrom(doc.resolve(step === -1 ? caret.before() : caret.after()), step, true)
  const isParted = parted.includes(step === -1 ? caret.pos : (beyond?.from ?? -1))
  const isEmpty = caret.parent.content.size === 0 || beyond?.$from.parent.content.size === 0
  return isParted || isEmpty || isInList(caret) || !beyond ? undefined : tr.setSelection(beyond).scrollIntoView()
}

/** Turns what is written and deleted into suggestions, however it is entered: by keys, a phone, cutting, pasting or a command. */
export const TrackChanges = Extension.create<object, TrackChanges>({
  name: 'trackChanges',
  // Before all that follows a change by changes of its own.
  priority: 1000,
  addStorage: () => ({ enabled: false, author: { id: '', name: '' }, isOpen: createObservable(false) }),
  addProseMirrorPlugins() {
    const { storage } = this
    return [
      new Plugin<number[]>({
        key,
        state: {
          init: () => [],
          apply(tr, parted, before) {
            if (!tr.docChanged) return parted
            const kept = parted.map((place) => tr.mapping.map(place, -1))
            const { $from } = tr.selection
            const isNew =
              storage.enabled &&
              isEntered(tr) &&
              $from.parentOffset === 0 &&
              tr.doc.content.size === before.doc.content.size + 2
            return isNew ? [...kept, $from.pos] : kept
          },
        },
        appendTransaction: ([entered], before, after) =>
          storage.enabled && entered && isEntered(entered)
            ? suggestInstead(before, after, entered, storage.author)
            : null,
        props: {
          handleClick(view, position) {
            storage.isOpen.set(view.editable && suggestionAt(view.state.doc, position) !== undefined)
            return false
          },
          handleKeyDown(view, { key: name, ctrlKey, metaKey, altKey }) {
            const step = name === 'Backspace' ? -1 : name === 'Delete' ? 1 : undefined
            const { selection } = view.state
            if (!storage.enabled || !step || ctrlKey || metaKey || altKey) return false
            if (!(selection instanceof TextSelection) || !selection.empty) return false
            const { pos } = passOver(selection.$from, step)
            if (pos !== selection.from)
              view.dispatch(view.state.tr.setSelection(TextSelection.create(view.state.doc, pos)))
            const tr = deleteBeside(view.state, step, key.getState(view.state) ?? [])
            if (tr) view.dispatch(tr)
            return tr !== undefined
          },
          // Words that come from elsewhere come without what was said and suggested there; crossed-out ones stay away.
          transformPasted: ({ content, openStart, openEnd }, { dragging }) =>
            new Slice(withoutMarks(content, dragging !== null), openStart, openEnd),
        },
      }),
    ]
  },
})

const ownMarks = ['suggestionInsert', 'suggestionDelete', 'commentPassage']

/** What is only moved within the text loses no words. */
function withoutMarks(text: Fragment, isMoved: boolean): Fragment {
  const nodes: Node[] = []
  text.forEach((node) => {
    if (!node.isInline) nodes.push(node.copy(withoutMarks(node.content, isMoved)))
    else if (isMoved || !suggestionOn(node, 'suggestionDelete'))
      nodes.push(node.mark(node.marks.filter(({ type }) => !ownMarks.includes(type.name))))
  })
  return Fragment.from(nodes)
}

/** Shows the next suggestion in the text, or the one before, with its card. */
export function stepToSuggestion(editor: Editor, direction: -1 | 1): void {
  const { state, storage, view } = editor
  const next = neighbourOf(state, direction)
  if (!next) return
  view.dispatch(showSuggestion(state, next))
  storage.trackChanges.isOpen.set(true)
  view.focus()
  showSelection(editor)
}
