import type { EditorState } from '~/modules/canvas/editor/editorState'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'

/** Where no brand says otherwise. */
const plainColor = '#3d4657'

export const firstColor = ({ brandColors }: EditorState): string => brandColors?.[0] ?? plainColor

/** The first colours of the brand take turns, so that one new shape stands out from the last. */
export function nextColor({ store, state }: OpenDesign): string {
  const { pageId, brandColors = [] } = state.get()
  const colors = brandColors.slice(0, 3)
  const last = store.page(pageId)?.elements.at(-1)?.fill
  return colors[(colors.findIndex((color) => color === last) + 1) % colors.length] ?? plainColor
}

/** The look of a line that a tool draws. */
export type Brush = { strokeWidth: number; strokeColor: string }

/** As the person has set it; else seen on a wall, and not clumsy on a card. */
export function brushOf({ store, state }: OpenDesign): Brush {
  const { pageId, strokeWidth, strokeColor = firstColor(state.get()) } = state.get()
  const { width = 0, height = 0 } = store.page(pageId) ?? {}
  return { strokeWidth: strokeWidth ?? Math.max(2, Math.round(Math.min(width, height) / 200)), strokeColor }
}
