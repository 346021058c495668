import type { Mark } from '@tiptap/pm/model'
import type { EditorState } from '@tiptap/pm/state'
import { paragraphStyleAt } from './paragraphStyles'

/** How the chosen text looks, or what is typed next: the marks of its first letter. */
export function marksOf(state: EditorState): readonly Mark[] {
  const { from, to, empty, $from } = state.selection
  if (empty) return state.storedMarks ?? $from.marks()
  let marks: readonly Mark[] | undefined
  state.doc.nodesBetween(from, to, (node, at) => {
    if (node.isText && at + node.nodeSize > from) marks ??= node.marks
    return marks === undefined
  })
  return marks ?? []
}

const attributeOf = (state: EditorState, mark: string, name: string): string | undefined => {
  const value: unknown = marksOf(state).find(({ type }) => type.name === mark)?.attrs[name]
  return typeof value === 'string' && value ? value : undefined
}

export const fontAt = (state: EditorState) => attributeOf(state, 'textStyle', 'fontFamily')
export const colorAt = (state: EditorState) => attributeOf(state, 'textStyle', 'color')
export const highlightAt = (state: EditorState) => attributeOf(state, 'highlight', 'color')

const pointsPerPixel = 0.75

/** The size at the selection in points, as the size box shows it: its own one, or that of its kind of paragraph. */
export function currentFontSize(state: EditorState): string {
  const size = attributeOf(state, 'textStyle', 'fontSize')
  if (!size) return String(paragraphStyleAt(state).sizePt)
  // Text from elsewhere may be measured in pixels.
  return size.endsWith('px') ? String(Number.parseFloat(size) * pointsPerPixel) : size.replace(/pt$/, '')
}
