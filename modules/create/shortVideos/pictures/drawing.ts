import { beginsRight } from '~/packages/core/languages/beginsRight'
import { lettersOf, linePieces } from '~/packages/core/languages/linePieces'
import { drawAsBitmap } from '~/shared/fonts/asOnPage'
import { overlayAlignment, placeOf, type OverlayPosition } from './overlay'
import type { QuoteStyle } from './pictureDraft'

/** In pixels, on both sides. */
export const pictureSize = 1080
const margin = 0.04 * pictureSize
const letterSize = 0.05 * pictureSize

type Context = CanvasRenderingContext2D
/** A logo that is ready to be drawn. */
export type DrawnLogo = { picture: ImageBitmap } | { text: string } | undefined
/** All that stands on one picture. A quote has a style of its own. */
export type Overlay = {
  text: string
  position: OverlayPosition
  quoteStyle?: QuoteStyle
  logo: DrawnLogo
  /** The typeface of the brand. */
  family?: string
}
export type PictureOrder = { picture: ImageBitmap; overlay: ImageBitmap }

const typeface = '-apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, "Helvetica Neue", Arial, sans-serif'
const fontOf = (size: number, family?: string) =>
  `bold ${size}px ${family ? `"${family.replace(/["\\]/g, '')}", ` : ''}${typeface}`

/** Lines that are no wider than this. A word that is wider by itself is parted. */
export function breakLines(text: string, widest: number, measure: (words: string) => number): string[] {
  const lines: string[] = []
  for (const paragraph of text.trim().split('\n')) {
    let line = ''
    const end = () => {
      if (line.trim()) lines.push(line.trim())
      line = ''
    }
    for (const piece of linePieces(paragraph)) {
      const isLong = measure(piece) > widest
      if (isLong) end()
      for (const part of isLong ? lettersOf(piece) : [piece]) {
        if (part.trim() && measure(line + part) > widest) end()
        line += part
      }
    }
    lines.push(line.trim())
  }
  return lines
}

type Words = Pick<Overlay, 'text' | 'position' | 'family'>
type Layout = Words & { size: number; boxWidth: number }

/** The lines of a text with the box around them. What would not fit into the picture gets smaller letters. */
function layOut(context: Context, { size, boxWidth, text, position, family }: Layout) {
  for (let letters = size; ; letters = Math.floor(letters * 0.9)) {
    context.font = fontOf(letters, family)
    const measure = (words: string) => context.measureText(words).width
    const lines = breakLines(text, boxWidth - 2 * margin, measure)
    const lineHeight = 1.35 * letters
    const box = {
      width: Math.min(boxWidth, Math.max(...lines.map(measure)) + 2 * margin),
      height: lines.length * lineHeight + 2 * margin,
    }
    if (box.height > pictureSize - 2 * margin && letters > 18) continue
    const { vertical, horizontal } = overlayAlignment(position)
    const x = placeOf(horizontal, pictureSize, box.width, margin)
    const y = placeOf(vertical, pictureSize, box.height, margin)
    return { ...box, x, y, lines, lineHeight, isFromRight: beginsRight(text) }
  }
}

function writeLines(context: Context, { lines, lineHeight, x, y, width, isFromRight }: ReturnType<typeof layOut>) {
  context.fillStyle = 'white'
  context.direction = isFromRight ? 'rtl' : 'ltr'
  context.textAlign = 'start'
  context.textBaseline = 'top'
  const start = isFromRight ? x + width - margin : x + margin
  for (const [index, line] of lines.entries()) context.fillText(line, start, y + margin + index * lineHeight)
}

function roundRectangle(context: Context, x: number, y: number, width: number, height: number, radius: number) {
  context.beginPath()
  context.roundRect(x, y, width, height, radius)
}

/** The text of a slide in its dark box. */
function drawSlideText(context: Context, words: Words): void {
  const placed = layOut(context, { ...words, size: letterSize, boxWidth: 0.75 * pictureSize })
  context.fillStyle = 'rgba(0, 0, 0, 0.60)'
  roundRectangle(context, placed.x, placed.y, placed.width, placed.height, 0.02 * pictureSize)
  context.fill()
  writeLines(context, placed)
}

/** A quote: as the text of a slide without its box, large over a dark veil, or with a thin line around it. */
function drawQuote(context: Context, words: Words, style: QuoteStyle): void {
  const isBold = style === 'bold'
  if (isBold) {
    context.fillStyle = 'rgba(0, 0, 0, 0.45)'
    context.fillRect(0, 0, pictureSize, pictureSize)
  }
  const size = isBold ? Math.round(0.085 * pictureSize) : letterSize
  const placed = layOut(context, { ...words, size, boxWidth: (isBold ? 0.92 : 0.75) * pictureSize })
  context.save()
  // Readable on light pictures, too.
  Object.assign(context, { shadowColor: 'rgba(0, 0, 0, 0.55)', shadowBlur: 14 })
  if (style === 'frame') {
    Object.assign(context, { strokeStyle: 'white', lineWidth: 3 })
    roundRectangle(context, placed.x, placed.y, placed.width, placed.height, 0.02 * pictureSize)
    context.stroke()
  }
  writeLines(context, placed)
  context.restore()
}

function drawLogoWords(context: Context, words: string, family: string | undefined): void {
  const size = Math.round(0.035 * pictureSize)
  context.font = fontOf(size, family)
  const badge = { width: context.measureText(words).width + 28, height: size + 20 }
  const [x, y] = [pictureSize - badge.width - margin, pictureSize - badge.height - margin]
  context.save()
  Object.assign(context, { shadowColor: 'rgba(0, 0, 0, 0.15)', shadowBlur: 8, shadowOffsetY: 2 })
  context.fillStyle = 'rgba(255, 255, 255, 0.9)'
  roundRectangle(context, x, y, badge.width, badge.height, 0.015 * pictureSize)
  context.fill()
  context.restore()
  Object.assign(context, { strokeStyle: 'rgba(255, 255, 255, 0.5)', lineWidth: 1 })
  context.stroke()
  context.direction = beginsRight(words) ? 'rtl' : 'ltr'
  Object.assign(context, { fillStyle: '#1a1a1a', textAlign: 'center', textBaseline: 'middle' })
  context.fillText(words, x + badge.width / 2, y + badge.height / 2)
}

/** The logo in the last corner. */
function drawLogo(context: Context, { logo, family }: Overlay): void {
  if (!logo) return
  if ('text' in logo) return drawLogoWords(context, logo.text, family)
  const [inset, box] = [8, 0.15 * pictureSize]
  const area = box - 2 * inset
  const shape = logo.picture.width / logo.picture.height
  const size = shape > 1 ? { width: area, height: area / shape } : { width: area * shape, height: area }
  const x = pictureSize - box - margin + inset + (area - size.width) / 2
  const y = pictureSize - box - margin + inset + (area - size.height) / 2
  context.save()
  Object.assign(context, { shadowColor: 'rgba(0, 0, 0, 0.3)', shadowBlur: 10, shadowOffsetX: 2, shadowOffsetY: 2 })
  context.drawImage(logo.picture, x, y, size.width, size.height)
  context.restore()
}

/** Words and logo alone. The page draws them, as it has the typefaces. */
export function drawOverlay(overlay: Overlay): ImageBitmap {
  const hasWords = overlay.text.trim() !== ''
  return drawAsBitmap(pictureSize, pictureSize, (context) => {
    if (hasWords && overlay.quoteStyle) drawQuote(context, overlay, overlay.quoteStyle)
    else if (hasWords) drawSlideText(context, overlay)
    drawLogo(context, overlay)
  })
}

/** A square with the middle of a picture, and what belongs on it. */
export function drawPicture({ picture, overlay }: PictureOrder): OffscreenCanvas {
  const canvas = new OffscreenCanvas(pictureSize, pictureSize)
  const context = canvas.getContext('2d')
  if (!context) throw new Error('Failed to create canvas context')
  const { width, height } = picture
  const side = Math.min(width, height)
  // What is see-through would be black in the file.
  context.fillStyle = 'white'
  context.fillRect(0, 0, pictureSize, pictureSize)
  context.drawImage(picture, (width - side) / 2, (height - side) / 2, side, side, 0, 0, pictureSize, pictureSize)
  context.drawImage(overlay, 0, 0)
  return canvas
}
