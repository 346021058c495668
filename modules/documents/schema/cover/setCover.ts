import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { TextSelection } from '@tiptap/pm/state'
import type { CoverLook } from './coverNode'

export type CoverContent = {
  look: CoverLook
  colors: string[]
  title: string
  subtitle: string
  /** Who it is from, and when. */
  below: string
  logo?: { src: string; width: number; height: number }
  /** The typeface of the title. */
  family?: string
}

/** The cover of a text. */
export function coverOf(doc: Node): Node | undefined {
  const first = doc.firstChild?.firstChild
  return first?.type.name === 'coverPage' ? first : undefined
}

/** Has the text begin with a cover. One that is there already changes its look, and keeps what it says. */
export function setCover({ state, view, schema }: Editor, content: CoverContent): void {
  const { look, colors, title, subtitle, below, logo, family = 'Funnel Display' } = content
  const { coverPage, paragraph, imageResize } = schema.nodes
  const { textStyle, bold } = schema.marks
  if (!coverPage || !paragraph || !imageResize || !textStyle || !bold) return
  const { tr } = state
  const attrs = { look, colors: colors.join(' ') }
  if (coverOf(state.doc)) {
    view.dispatch(tr.setNodeMarkup(1, null, attrs).scrollIntoView())
    return
  }
  const large = [textStyle.create({ fontSize: '34pt', fontFamily: family }), bold.create()]
  const line = (text: string, marks = [textStyle.create({ fontSize: '14pt' })]) =>
    paragraph.create(null, text ? schema.text(text, marks) : [])
  const picture = logo && imageResize.create({ ...logo, dataPosition: 'left' })
  const cover = coverPage.create(attrs, [
    ...(picture ? [paragraph.create(null, picture)] : []),
    line(title, large),
    line(subtitle),
    line(below, []),
  ])
  tr.insert(1, cover)
  // The title waits to be written.
  const start = 3 + (picture ? 3 : 0)
  tr.setSelection(TextSelection.create(tr.doc, start, start + title.length))
  view.dispatch(tr.scrollIntoView())
  view.focus()
}

export function removeCover({ state, view }: Editor): void {
  const cover = coverOf(state.doc)
  if (cover) view.dispatch(state.tr.delete(1, 1 + cover.nodeSize))
  view.focus()
}
