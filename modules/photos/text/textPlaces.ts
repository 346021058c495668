import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { middleOf, turn } from '~/modules/photos/model/turned'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import { roomFor } from './drawText'
import { measuringContext } from './fitText'
import { type GlyphBox, type LaidLine, layoutGlyphs, layoutLines, textInset } from './textLayout'

/** The lines and letters of a text in its own frame, which begins at the start of the first line. */
export type TextPlaces = { lines: LaidLine[]; glyphs: GlyphBox[] }

/** The flat box in which a text is written. */
export const flatBox = ({ bounds, preWarpBounds }: PhotoLayer): Box => preWarpBounds ?? bounds

export function placesIn(layer: PhotoLayer): TextPlaces {
  const { textData } = layer
  if (!textData) return { lines: [], glyphs: [] }
  const room = roomFor(textData, flatBox(layer))
  const context = measuringContext()
  const inset = <Placed extends { x: number }>(one: Placed): Placed => ({ ...one, x: one.x + textInset })
  return {
    lines: layoutLines(context, textData, room).map(inset),
    glyphs: layoutGlyphs(context, textData, room).map(inset),
  }
}

/** Where the caret stands before a character: level with the letter that it follows or precedes. */
export function caretAt({ lines, glyphs }: TextPlaces, index: number): Box & { line: number } {
  const number = Math.max(
    0,
    lines.findLastIndex(({ charStart }) => charStart <= index),
  )
  const line = lines[number]
  if (!line) return { x: textInset, y: 0, width: 0, height: 0, line: 0 }
  const next = glyphs.find((glyph) => glyph.line === number && glyph.index >= index)
  const last = glyphs.findLast((glyph) => glyph.line === number)
  const place = next
    ? { x: next.isFromRight ? next.x + next.width : next.x, y: next.y }
    : last
      ? { x: last.isFromRight ? last.x : last.x + last.width, y: last.y }
      : { x: line.x, y: line.top }
  return { ...place, width: 0, height: line.height, line: number }
}

/** The character nearest to a place in the frame of the text. */
export function nearestIndex({ lines, glyphs }: TextPlaces, { x, y }: Point): number {
  const number = Math.max(
    0,
    lines.findLastIndex(({ top }) => top <= y),
  )
  const line = lines[number]
  if (!line) return 0
  const end = line.charStart + line.text.length
  const own = glyphs.filter((glyph) => glyph.line === number)
  if (!own.some(({ isFromRight }) => isFromRight))
    return own.find((glyph) => x < glyph.x + glyph.width / 2)?.index ?? end
  const away = (glyph: GlyphBox) => Math.max(glyph.x - x, x - glyph.x - glyph.width)
  const nearest = own.reduce((best, glyph) => (away(glyph) < away(best) ? glyph : best))
  const isAtRight = x > nearest.x + nearest.width / 2
  return nearest.index + (isAtRight === nearest.isFromRight ? 0 : nearest.char.length)
}

/** A point of the photo in the frame of a text that lies there flat, turned or downwards. */
export function inText(layer: PhotoLayer, point: Point): Point {
  const { rotation = 0, textData } = layer
  const box = flatBox(layer)
  const { x, y } = turn(point, middleOf(box), -rotation)
  const [across, down] = [x - box.x, y - box.y]
  return textData?.vertical ? { x: down, y: box.width - across } : { x: across, y: down }
}

export const indexAt = (layer: PhotoLayer, point: Point): number | undefined =>
  layer.warpCorners || layer.textData?.warp?.enabled ? undefined : nearestIndex(placesIn(layer), inText(layer, point))
