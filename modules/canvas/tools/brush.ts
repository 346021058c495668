import type { EditorState } from '~/modules/canvas/editor/editorState'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'

/** Where no brand says otherwise. */
const plainColor = '#3d4657'

export const firstColor = ({ brandColors }: EditorState): string => brandColors?.[0] ?? plainColor

/** The look of a line that a tool draws. */
export type Brush = { strokeWidth: number; strokeColor: string }

/** As the person has set it; else seen on a wall, and not clumsy on a card. */
export function brushOf({ store, state }: OpenDesign): Brush {
  const { pageId, strokeWidth, strokeColor = firstColor(state.get()) } = state.get()
  const { width = 0, height = 0 } = store.page(pageId) ?? {}
  return { strokeWidth: strokeWidth ?? Math.max(2, Math.round(Math.min(width, height) / 200)), strokeColor }
}
