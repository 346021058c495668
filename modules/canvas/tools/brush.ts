import type { OpenDesign } from '~/modules/canvas/editor/openDesign'

/** The look of a line that a tool draws. */
export type Brush = { strokeWidth: number; strokeColor: string }

/** As the person has set it; else seen on a wall, and not clumsy on a card. */
export function brushOf({ store, state }: OpenDesign): Brush {
  const { pageId, strokeWidth, strokeColor = '#33483f' } = state.get()
  const { width = 0, height = 0 } = store.page(pageId) ?? {}
  return { strokeWidth: strokeWidth ?? Math.max(2, Math.round(Math.min(width, height) / 200)), strokeColor }
}
