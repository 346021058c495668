/*
 * Lays the words out and gives back the layer with a box that holds them. The layout runs in the
 * old box, its lines give the new size, and the alignment decides which edge stays put. Without
 * warp corners the result is the new bounds; with them the flat box goes to preWarpBounds and the
 * bounds enclose the moved corners.
 */
import { cornersBeside } from '~/modules/photos/compositor/perspective'
import { boxAround } from '~/modules/photos/model/layerTree'
import type { PhotoLayer, TextData } from '~/modules/photos/model/photoLayer'
import { inTurnedFrame } from '~/modules/photos/model/turned'
import { newMeasure } from '~/shared/fonts/asOnPage'
import { layoutLines, type Measuring, textInset } from './textLayout'
import { roomFor } from './drawText'

let measuring: Measuring | undefined

/** A canvas that is only measured on. */
export const measuringContext = (): Measuring => (measuring ??= newMeasure())

const smallest = 8

/** The box that a text needs: it grows with the words, or only downwards where its width was set. */
export function fitText(layer: PhotoLayer, textData: TextData): PhotoLayer {
  const { preWarpBounds, warpCorners } = layer
  const before = preWarpBounds ?? layer.bounds
  const { autoWidth, vertical = false, alignment = 'left' } = textData
  const isTurned = layer.textData !== undefined && vertical !== (layer.textData.vertical ?? false)
  // Switching between level and downward text swaps the sides, so the set line length stays the
  // same.
  const bounds = isTurned ? { ...before, width: before.height, height: before.width } : before
  const lines = layoutLines(measuringContext(), textData, roomFor(textData, bounds))
  const thick = Math.max(smallest, ...lines.map(({ top, height }) => top + height))
  const written = Math.max(smallest, ...lines.map(({ width }) => width)) + 2 * textInset
  const long = autoWidth ? written : vertical ? bounds.height : bounds.width
  const size = vertical ? { width: thick, height: long } : { width: long, height: thick }
  // The share of the growth that goes to the start side: right-aligned at x 100, from 80 to 120
  // wide, x becomes 100 + (80 - 120) * 1 = 60, and the right edge stays at 180.
  const share = alignment === 'center' ? 0.5 : alignment === 'right' ? 1 : 0
  const next = {
    ...size,
    x: bounds.x + (bounds.width - size.width) * (vertical ? 1 : share),
    y: bounds.y + (vertical ? (bounds.height - size.height) * share : 0),
  }
  if (!warpCorners) return { ...layer, textData, bounds: inTurnedFrame(bounds, next, layer.rotation) }
  // Between corners that were drawn apart it grows to where they lead.
  const corners = cornersBeside(warpCorners, bounds, next)
  const around = boxAround(corners.map(([x, y]) => ({ x, y, width: 0, height: 0 })))
  return { ...layer, textData, preWarpBounds: next, warpCorners: corners, bounds: around }
}
