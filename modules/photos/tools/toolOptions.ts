import { brushEffects, type BrushEffect } from '~/modules/photos/compositor/brushEffects'
import type { LiquifyMode } from '~/modules/photos/retouching/liquify'
import type { SelectionMode } from '~/modules/photos/selections/photoSelection'

/** What the tools are told, beside their brush. */
export type ToolOptions = {
  selectionMode: SelectionMode
  /** In pixels of the photo. */
  feather: number
  /** 0 to 255. */
  tolerance: number
  isContiguous: boolean
  /** The stamp keeps its distance from one stroke to the next. */
  isAligned: boolean
  /** The stamp looks for the best match by itself. */
  isMatching: boolean
  effect: BrushEffect | 'liquify'
  liquifyMode: LiquifyMode
  /** In percent. */
  strength: number
  /** The brush takes effects away again. */
  isErasing: boolean
  gradient: 'linear' | 'radial'
}

export const firstOptions: ToolOptions = {
  selectionMode: 'new',
  feather: 0,
  tolerance: 32,
  isContiguous: true,
  isAligned: true,
  isMatching: false,
  effect: brushEffects[0],
  liquifyMode: 'forward',
  strength: 50,
  isErasing: false,
  gradient: 'linear',
}
