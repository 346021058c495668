import type { Editor } from '@tiptap/core'
import type { EditorState } from '@tiptap/pm/state'
import { itemDepth, unwrapItems } from '~/modules/documents/schema/listCommands'
import { joinSpannedSections } from '~/modules/documents/schema/rebuildBlocks'
import { text, type Text } from '~/packages/core/text'

/** A kind of paragraph that the ribbon offers. */
export type ParagraphStyle = {
  id: string
  tag: 'p' | 'h1' | 'h2' | 'h3' | 'h4' | 'blockquote' | 'pre'
  sizePt: number
  bold?: boolean
  label: Text
}

const normal: ParagraphStyle = { id: 'normal', tag: 'p', sizePt: 11, label: text('editor:style.normal', 'Normal') }

export const paragraphStyles: ParagraphStyle[] = [
  normal,
  { id: 'heading1', tag: 'h1', sizePt: 20, bold: true, label: text('editor:style.heading1', 'Heading 1') },
  { id: 'heading2', tag: 'h2', sizePt: 15, bold: true, label: text('editor:style.heading2', 'Heading 2') },
  { id: 'quote', tag: 'blockquote', sizePt: 11, label: text('editor:style.quote', 'Quote') },
  { id: 'heading3', tag: 'h3', sizePt: 12.5, bold: true, label: text('editor:style.heading3', 'Heading 3') },
  { id: 'heading4', tag: 'h4', sizePt: 11, bold: true, label: text('editor:style.heading4', 'Heading 4') },
  { id: 'code', tag: 'pre', sizePt: 9.5, label: text('editor:style.code', 'Code') },
]

/** What kind of paragraph the selection begins in. */
export function paragraphStyleAt({ selection: { $from } }: EditorState): ParagraphStyle {
  const { name } = $from.parent.type
  const isQuoted = Array.from({ length: $from.depth }, (_, depth) => $from.node(depth + 1)).some(
    ({ type }) => type.name === 'blockquote',
  )
  const tag = { heading: `h${$from.parent.attrs.level}`, codeBlock: 'pre' }[name] ?? (isQuoted ? 'blockquote' : 'p')
  return paragraphStyles.find((style) => style.tag === tag) ?? normal
}

/** Turns the chosen paragraphs into others of this kind. */
export function applyParagraphStyle(editor: Editor, { tag }: ParagraphStyle): void {
  const now = paragraphStyleAt(editor.state).tag
  if (now === tag) return void editor.commands.focus()
  // The items of a list hold plain paragraphs only.
  if (tag !== 'p' && itemDepth(editor.state.selection.$from)) unwrapItems(editor.state, editor.view.dispatch)
  const text = editor
    .chain()
    .focus()
    .command(({ tr }) => {
      joinSpannedSections(tr)
      return true
    })
  if (now === 'blockquote') text.lift('blockquote')
  if (tag === 'blockquote') text.setParagraph().wrapIn('blockquote').run()
  else if (tag === 'pre') text.setNode('codeBlock').run()
  else if (tag === 'p') text.setParagraph().run()
  else text.setNode('heading', { level: Number(tag.slice(1)) }).run()
  return undefined
}
