import { rgbaOf } from '~/modules/photos/model/layerColors'
import type { PhotoLayer, TextData, TextDecoration } from '~/modules/photos/model/photoLayer'
import { middleOf } from '~/modules/photos/model/turned'
import { newCanvas } from '~/modules/photos/compositor/ScratchPool'
import { asOnPage } from '~/shared/fonts/asOnPage'
import { drawWords } from './emojiSigns'
import {
  baselineShift,
  buildCanvasFont,
  type GlyphBox,
  isJoined,
  layoutGlyphs,
  layoutLines,
  textInset,
} from './textLayout'
import { applyTextWarp, warpRoom } from './textWarp'

/** A line under, through or over words whose top lies at y. */
export function drawTextDecoration(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  width: number,
  fontSize: number,
  decoration: TextDecoration = 'none',
): void {
  if (decoration === 'none' || width <= 0) return
  const down = { underline: 0.9, strikethrough: 0.55, overline: 0.1 }[decoration] * fontSize
  context.strokeStyle = context.fillStyle
  context.lineWidth = Math.max(1, 0.06 * fontSize)
  context.beginPath()
  context.moveTo(x, y + down)
  context.lineTo(x + width, y + down)
  context.stroke()
}

/** From a baseline up to where the square of a letter begins. */
const squareAbove = 0.8

/** Letters that hold on to none that follow. */
const lastOfJoined =
  /[\u0621-\u0625\u0627\u0629\u062f-\u0632\u0648\u0671-\u0677\u0688-\u0699\u06c0-\u06cb\u06cd-\u06d5]\p{M}*$/u
const joiner = '\u200d'

/** Letters that are drawn one by one, but for those that hang together and were not moved apart. */
function apart(glyphs: GlyphBox[], offsets: TextData['glyphOffsets'] = {}): Pick<GlyphBox, 'char' | 'x' | 'y'>[] {
  const isAlike = (one: GlyphBox, other: GlyphBox) =>
    offsets[one.index]?.x === offsets[other.index]?.x && offsets[one.index]?.y === offsets[other.index]?.y
  const pieces: { char: string; x: number; y: number; last: GlyphBox }[] = []
  for (const glyph of glyphs) {
    const piece = pieces.at(-1)
    const isOneWord = piece && isJoined(piece.last.char) && isJoined(glyph.char)
    if (isOneWord && isAlike(piece.last, glyph))
      Object.assign(piece, { char: piece.char + glyph.char, x: Math.min(piece.x, glyph.x), last: glyph })
    else {
      // A letter that was moved away looks as it does in its word.
      const hangsOn = isOneWord && !lastOfJoined.test(piece.last.char)
      if (hangsOn) piece.char += joiner
      pieces.push({ char: (hangsOn ? joiner : '') + glyph.char, x: glyph.x, y: glyph.y, last: glyph })
    }
  }
  return pieces
}

function drawTextLines(context: CanvasRenderingContext2D, data: TextData, width: number): void {
  const { content, letterSpacing = 0, glyphOffsets, decoration, color } = data
  const shift = baselineShift(data)
  const isLoose = letterSpacing !== 0 || glyphOffsets !== undefined
  const glyphs = isLoose ? layoutGlyphs(context, data, width) : []
  for (const [number, { stretches, baseline, top }] of layoutLines(context, data, width).entries())
    for (const { start, end, x, width: wide, style, size, level } of stretches) {
      context.direction = level % 2 === 1 ? 'rtl' : 'ltr'
      context.font = buildCanvasFont(style, size)
      context.fillStyle = rgbaOf(style.color ?? color)
      const y = baseline + shift
      if (isLoose) {
        const own = glyphs.filter(({ line, index }) => line === number && index >= start && index < end)
        for (const { char, x: from, y: down } of apart(own, glyphOffsets))
          drawWords(context, char, textInset + from, y + down - top)
      } else drawWords(context, content.slice(start, end), textInset + x, y)
      drawTextDecoration(context, textInset + x, y - squareAbove * size, wide, size, decoration)
    }
}

/** How wide lines may be in a box, and how the text is turned in it. */
export const roomFor = ({ vertical }: TextData, { width, height }: { width: number; height: number }): number =>
  Math.max(0, (vertical ? height : width) - 2 * textInset)

/** The words in a box of that size. Those that run downwards begin at its top right corner. */
export function drawTextBlock(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  width: number,
  height: number,
  data: TextData,
): void {
  if (!data.content) return
  context.save()
  context.textBaseline = 'alphabetic'
  context.textAlign = 'left'
  context.textRendering = 'optimizeLegibility'
  context.fontKerning = 'normal'
  context.translate(data.vertical ? x + width : x, y)
  if (data.vertical) context.rotate(Math.PI / 2)
  asOnPage(context.canvas, () => drawTextLines(context, data, roomFor(data, { width, height })))
  context.restore()
}

/** Flat, with room around it for letters that reach out of the box and for the bend. */
export function renderTextToCanvas(
  data: TextData,
  size: { width: number; height: number },
  scale: number,
): { canvas: HTMLCanvasElement; room: { x: number; y: number } } | undefined {
  const room = warpRoom(data.warp, size)
  const canvas = newCanvas(
    Math.max(1, Math.round((size.width + 2 * room.x) * scale)),
    Math.max(1, Math.round((size.height + 2 * room.y) * scale)),
  )
  const context = canvas.getContext('2d', { willReadFrequently: true })
  if (!context) return undefined
  context.scale(scale, scale)
  drawTextBlock(context, room.x, room.y, size.width, size.height, data)
  return { canvas: applyTextWarp(canvas, data.warp, { x: room.x * scale, y: room.y * scale }), room }
}

/** A text where it lies in the photo. */
export function drawTextLayer(context: CanvasRenderingContext2D, layer: PhotoLayer): void {
  const { textData, bounds, rotation = 0, drawnScale = 1 } = layer
  if (!textData) return
  const middle = middleOf(bounds)
  const size = { width: bounds.width / drawnScale, height: bounds.height / drawnScale }
  context.save()
  context.imageSmoothingQuality = 'high'
  context.translate(middle.x, middle.y)
  context.rotate((rotation * Math.PI) / 180)
  context.translate(-bounds.width / 2, -bounds.height / 2)
  if (textData.warp?.enabled) {
    const bent = renderTextToCanvas(textData, size, drawnScale)
    if (bent) context.drawImage(bent.canvas, -bent.room.x * drawnScale, -bent.room.y * drawnScale)
  } else {
    // Lines break alike in every size.
    context.scale(drawnScale, drawnScale)
    drawTextBlock(context, 0, 0, size.width, size.height, textData)
  }
  context.restore()
}

/** How far a text may reach out of its box. */
export function textMargin({ textData, bounds, drawnScale = 1 }: PhotoLayer): number {
  if (!textData) return 0
  const { fontSize, glyphOffsets = {}, warp, runs = [] } = textData
  const offsets = Object.values(glyphOffsets).flatMap(({ x, y }) => [Math.abs(x), Math.abs(y)])
  const size = Math.max(fontSize, ...runs.map((run) => run.fontSize ?? 0))
  const room = warpRoom(warp, { width: bounds.width / drawnScale, height: bounds.height / drawnScale })
  return (Math.max(0, ...offsets) + size * 0.4 + Math.max(room.x, room.y)) * drawnScale
}
