import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { passageAt, type Range } from '~/modules/documents/assist/passage'
import { trackChangesApply } from '~/modules/documents/suggestions/suggestions'
import { createObservable, type Observable } from '~/shared/editor/observable'

/** What of the comments on a document is shown. */
export type Discussion = {
  isOpen: boolean
  /** The open thread, by its own id or by that of its passage. */
  selected?: string
  /** The words about which somebody is just writing. */
  asked?: Range
}

export const createDiscussion = (selected?: string): Observable<Discussion> =>
  createObservable<Discussion>({ isOpen: selected !== undefined, selected })

/** Begins a comment on the chosen words, or on the paragraph with the caret. */
export function beginComment(editor: Editor, discussion: Observable<Discussion>): void {
  discussion.set({ isOpen: true, asked: passageAt(editor.state) })
}

/** The words that comments are about, by the ids of their passages: also those that are not drawn yet. */
export function passagesIn(doc: Node): Map<string, Range> {
  const passages = new Map<string, Range>()
  doc.descendants((node, position) => {
    for (const { attrs } of node.marks) {
      const id: unknown = attrs.passageId
      if (typeof id === 'string')
        passages.set(id, { from: passages.get(id)?.from ?? position, to: position + node.nodeSize })
    }
  })
  return passages
}

/** Marks the words that a comment is about. That is no change of the text, and no undo takes it back. */
export function markPassage({ state, view }: Editor, { from, to }: Range, passageId: string): void {
  const mark = state.schema.marks.commentPassage?.create({ passageId })
  if (mark && to > from)
    view.dispatch(state.tr.addMark(from, to, mark).setMeta(trackChangesApply, true).setMeta('addToHistory', false))
}
