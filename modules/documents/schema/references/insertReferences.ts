import type { Editor } from '@tiptap/core'
import { TextSelection } from '@tiptap/pm/state'
import { insertBlock } from '~/modules/documents/schema/insertBlock'
import { captionInsertRange } from './captionPlace'
import { type CaptionSettings, planCaptions } from './captionPlan'
import { type CrossRefFormat, type CrossRefKind, crossRefText, resolveCrossRefTarget } from './crossReferences'
import { refreshReferences } from './keepCurrent'

type NewCaption = { label: string; excludeLabel: boolean; words: string; isAbove: boolean }

/** Names what is chosen, and goes on behind the words of the caption. */
export function insertCaption(editor: Editor, { label, excludeLabel, words, isAbove }: NewCaption): void {
  const { state, view, schema } = editor
  const { caption } = schema.nodes
  if (!caption) return
  const { before, after } = captionInsertRange(state)
  const at = isAbove ? before : after
  // Something always parts the number from the words, also from those that are written later.
  const text = schema.text(words.trim() ? `: ${words.trim()}` : ' ')
  const { tr } = state
  tr.insert(at, caption.create({ captionId: crypto.randomUUID(), label, excludeLabel }, text))
  tr.setSelection(TextSelection.create(tr.doc, at + 1 + text.nodeSize))
  view.dispatch(tr.scrollIntoView())
  refreshReferences(editor)
  view.focus()
}

type NewReference = { kind: CrossRefKind; id: string; format: CrossRefFormat; isLink: boolean }

/** Refers to something elsewhere in the text, in the words that its format asks for. */
export function insertCrossReference(editor: Editor, { kind, id, format, isLink }: NewReference): void {
  editor
    .chain()
    .focus()
    .insertContent({
      type: 'crossReference',
      attrs: { targetId: id, targetKind: kind, refFormat: format, hyperlink: isLink },
    })
    .run()
  refreshReferences(editor)
}

type Words = Parameters<typeof crossRefText>[2]

/** What a reference would say. */
export function previewCrossReference(
  { state }: Editor,
  settings: CaptionSettings,
  { kind, id, format }: Omit<NewReference, 'isLink'>,
  words: Words,
  pageOf: (position: number) => number,
): string {
  const captions = new Map(planCaptions(state.doc, settings).map((caption) => [caption.captionId, caption]))
  const target = resolveCrossRefTarget(state.doc, { targetId: id, targetKind: kind }, captions, pageOf)
  return target ? crossRefText(target, format, words) : ''
}

/** Cites a source of the document at the caret. */
export function insertCitation(editor: Editor, tag: string): void {
  editor.chain().focus().insertContent({ type: 'citation', attrs: { tag } }).run()
  refreshReferences(editor)
}

type Listing = 'tableOfContents' | 'tableOfFigures' | 'bibliography'

/** Puts a listing below the caret, with the lines that it has already. */
export function insertListing(editor: Editor, type: Listing, attrs: { [name: string]: unknown }): void {
  const listing = editor.schema.nodes[type]?.create(attrs)
  if (listing && insertBlock(editor, listing)) refreshReferences(editor)
}
