import { readableOn } from '~/packages/core/brand/brandTheme'
import { beginsRight } from '~/packages/core/languages/beginsRight'
import { inSight, levelsOf } from '~/packages/core/languages/directions'
import { blankBetween } from '~/packages/core/languages/spokenWords'
import { emojiFamily } from '~/shared/fonts/emojiFamily'
import { usualFont, type CaptionStyle } from './captionLooks'
import type { Cue, Moment } from './cues'
import { effectInk, type DrawContext } from './effects'

type Size = { width: number; height: number }
/** Where the spoken word stands, and how large its letters are. */
export type Spot = { x: number; y: number; width: number; height: number; size: number }

/** In parts of the picture: its lower edge is free for what networks draw over films. */
const bottom = 0.85
const room = 0.84
const letterHeight = 0.068
/** The picture's shorter side in which captions are drawn: some typefaces have other letters for small sizes. */
const drawnSide = 1080
const rowHeight = 1.3
const mostRows = 2

type PlacedWord = { index: number; text: string; x: number; width: number; size: number }
type Row = { words: PlacedWord[]; width: number; height: number }

export const styledText = (text: string, { textTransform }: Pick<CaptionStyle, 'textTransform'>): string =>
  textTransform === 'uppercase' ? text.toUpperCase() : textTransform === 'lowercase' ? text.toLowerCase() : text

const familyOf = ({ fontFamily = usualFont }: CaptionStyle) =>
  fontFamily === 'monospace' ? fontFamily : `"${fontFamily.replace(/["\\]/g, '')}"`
const fontOfCaption = (style: CaptionStyle, size: number): string =>
  `${style.fontWeight ?? '700'} ${size}px ${familyOf(style)}, "${emojiFamily}", sans-serif`

function measured(context: DrawContext, cue: Cue, style: CaptionStyle, base: number): Omit<PlacedWord, 'x'>[] {
  return cue.words.map((word, index) => {
    const size = base * (cue.scales[index] ?? 1)
    const text = styledText(word.text, style)
    context.font = fontOfCaption(style, size)
    return { index, text, width: context.measureText(text).width, size }
  })
}

function rowsOf(words: Omit<PlacedWord, 'x'>[], space: number, most: number): Row[] {
  const rows: Row[] = []
  for (const word of words) {
    const row = rows.at(-1)
    const gap = blankBetween(row?.words.at(-1)?.text ?? '', word.text) ? space : 0
    const x = row ? row.width + gap : 0
    const height = word.size * rowHeight
    if (!row || x + word.width > most) rows.push({ words: [{ ...word, x: 0 }], width: word.width, height })
    else {
      row.words.push({ ...word, x })
      row.width = x + word.width
      row.height = Math.max(row.height, height)
    }
  }
  return rows
}

/** The words of a row where they are read: those of Arabic and Hebrew from the right. */
function inReadingOrder(row: Row, cue: string, space: number): Row {
  const levels = levelsOf(row.words.map(({ text }) => text).join(' '), cue)
  if (!levels) return row
  let start = 0
  const pieces = row.words.flatMap((word) => {
    const first = start + Math.max(0, word.text.search(/[\p{L}\p{N}]/u))
    start += word.text.length + 1
    return [
      { word, level: levels[first] ?? 0 },
      { word: undefined, level: levels[start - 1] ?? 0 },
    ]
  })
  let x = 0
  const words = inSight(pieces.slice(0, -1)).flatMap(({ word }) => {
    const placed = word && { ...word, x }
    x += word?.width ?? space
    return placed ?? []
  })
  return { ...row, words }
}

/** At most two rows, about equally long, in smaller letters where that is necessary. */
function layOut(
  context: DrawContext,
  cue: Cue,
  style: CaptionStyle,
  { width, height }: Size,
): { rows: Row[]; base: number } {
  const most = width * room
  let base = Math.min(width, (height * 9) / 16) * letterHeight * cue.sizeMultiplier
  for (;;) {
    const [words, space] = [measured(context, cue, style, base), base * 0.3]
    let rows = rowsOf(words, space, most)
    const fits = rows.length <= mostRows && rows.every((row) => row.width <= most)
    if (!fits && base >= 8) {
      base *= 0.92
      continue
    }
    const total = rows.reduce((sum, row) => sum + row.width, 0)
    for (let part = 0.5; rows.length === 2 && part < 1; part += 0.05) {
      const even = rowsOf(words, space, Math.min(most, total * part))
      if (even.length > 2) continue
      rows = even
      break
    }
    return { rows: rows.map((row) => inReadingOrder(row, cue.text, space)), base }
  }
}

function fillOf(
  context: DrawContext,
  { gradient, color }: CaptionStyle,
  x: number,
  y: number,
  width: number,
  height: number,
) {
  if (!gradient) return color
  // As style sheets count: 0 points up, and goes on clockwise.
  const turn = (gradient.angle * Math.PI) / 180
  const reach = (Math.abs(width * Math.sin(turn)) + Math.abs(height * Math.cos(turn))) / 2
  const [byX, byY] = [Math.sin(turn) * reach, -Math.cos(turn) * reach]
  const [middleX, middleY] = [x + width / 2, y + height / 2]
  const fill = context.createLinearGradient(middleX - byX, middleY - byY, middleX + byX, middleY + byY)
  fill.addColorStop(0, gradient.from)
  fill.addColorStop(1, gradient.to)
  return fill
}

function drawBox(context: DrawContext, color: string, x: number, y: number, width: number, height: number): void {
  context.fillStyle = color
  context.beginPath()
  context.roundRect(x, y, width, height, height * 0.16)
  context.fill()
}

/** `scale` counts for shadows, which no canvas scales by itself. */
type Place = { x: number; y: number; height: number; scale: number }

function drawWord(context: DrawContext, word: PlacedWord, style: CaptionStyle, isSpoken: boolean, place: Place): void {
  const { text, width, size } = word
  const { x, y, height, scale } = place
  const emphasis = isSpoken ? style.emphasis : 'none'
  const effect = isSpoken ? effectInk(style.effect) : undefined
  context.save()
  if (emphasis === 'size' || emphasis === 'tilt') {
    context.translate(x + width / 2, y + height / 2)
    if (emphasis === 'size') context.scale(1.14, 1.14)
    else context.rotate(-0.07)
    context.translate(-x - width / 2, -y - height / 2)
  }
  if (emphasis === 'box')
    drawBox(context, style.accent, x - size * 0.14, y + height * 0.04, width + size * 0.28, height * 0.92)
  context.font = fontOfCaption(style, size)
  context.textBaseline = 'alphabetic'
  context.textAlign = 'left'
  const { fontBoundingBoxAscent: above, fontBoundingBoxDescent: below } = context.measureText('x')
  const line = y + (height - above - below) / 2 + above
  if (style.outline && emphasis !== 'box') {
    context.strokeStyle = style.outline
    context.lineWidth = size * 0.16
    context.lineJoin = 'round'
    context.strokeText(text, x, line)
  } else if (!style.box && emphasis !== 'box') {
    // Light letters have to be read on a light picture, too.
    context.shadowColor = 'rgba(0, 0, 0, 0.6)'
    context.shadowBlur = size * scale * 0.14
    context.shadowOffsetY = size * scale * 0.04
  }
  const isAccent = isSpoken && emphasis !== 'none' && emphasis !== 'box'
  context.fillStyle = effect?.color ?? (isAccent ? style.accent : fillOf(context, style, x, y, width, height))
  if (emphasis === 'box') context.fillStyle = readableOn(style.accent)
  if (effect) {
    context.shadowColor = effect.glow
    context.shadowBlur = (effect.blur / 20) * size * scale
    context.shadowOffsetY = 0
  }
  context.fillText(text, x, line)
  if (emphasis === 'underline') context.fillRect(x, line + size * 0.12, width, Math.max(1, size * 0.06))
  context.restore()
}

/** Draws what is read at a moment, and says where the spoken word stands. */
export function drawCaption(
  context: DrawContext,
  picture: Size,
  { cue, current }: Moment,
  style: CaptionStyle,
): Spot | undefined {
  const scale = Math.min(picture.width, (picture.height * 9) / 16) / drawnSide
  const size = { width: picture.width / scale, height: picture.height / scale }
  context.save()
  context.scale(scale, scale)
  // Where a full stop stands.
  context.direction = beginsRight(cue.text) ? 'rtl' : 'ltr'
  const { rows, base } = layOut(context, cue, style, size)
  let y = size.height * bottom - rows.reduce((sum, { height }) => sum + height, 0)
  let spot: Spot | undefined
  if (cue.emoji) {
    context.save()
    context.font = fontOfCaption(style, base * 1.7)
    context.textAlign = 'center'
    context.textBaseline = 'bottom'
    context.fillText(cue.emoji, size.width / 2, y - base * 0.2)
    context.restore()
  }
  for (const row of rows) {
    const start = (size.width - row.width) / 2
    if (style.box) drawBox(context, style.box, start - base * 0.3, y, row.width + base * 0.6, row.height)
    for (const word of row.words) {
      const isSpoken = word.index === current
      const place = {
        x: start + word.x,
        y: y + (row.height - word.size * rowHeight) / 2,
        height: word.size * rowHeight,
      }
      drawWord(context, word, style, isSpoken, { ...place, scale })
      if (!isSpoken) continue
      const [across, down] = [place.x * scale, place.y * scale]
      spot = { x: across, y: down, width: word.width * scale, height: place.height * scale, size: word.size * scale }
    }
    y += row.height
  }
  context.restore()
  return spot
}
