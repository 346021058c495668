import { linePieces } from '~/packages/core/languages/linePieces'
import type { NewElement } from '~/shared/drawing/page/element'
import type { Alignment, CompositionPreview } from './compositionPreview'

/** The height of a text, and how long it is in one line. */
export type Measure = { height: (text: NewElement) => number; line: (text: NewElement) => number }

/** What a composition is laid out on. Its shorter side has 400 pixels, whatever the page has. */
export type Sheet = {
  width: number
  height: number
  fonts: { headline: string; body: string }
  measure: Measure
  /** Texts and gaps get smaller until all of it fits. */
  shrink: number
}

export type Piece = {
  width: number
  height: number
  /** Room above it, besides the gap. */
  above?: number
  /** From its lower edge to the line on which its letters stand. */
  base?: number
  /** A word of it has no room. */
  isCut?: boolean
  at: (x: number, y: number) => NewElement[]
}

/** Draws a piece for so much room; nothing where it has nothing to say. */
export type Maker = (sheet: Sheet, room: number, align: Alignment) => Piece | undefined

export type TextLook = {
  size: number
  color: string
  font?: keyof Sheet['fonts']
  weight?: number
  lineHeight?: number
  /** In em. */
  spacing?: number
  isUpper?: boolean
  isItalic?: boolean
  opacity?: number
  shadow?: NewElement['shadow']
  /** As a share of the room. */
  most?: number
  above?: number
  /** No wider than its words. */
  isTight?: boolean
}

const defaultFont = 'Plus Jakarta Sans, sans-serif'
export const fontsOf = ({ typography: { headlineFont, bodyFont } }: CompositionPreview) => ({
  headline: headlineFont || defaultFont,
  body: bodyFont || defaultFont,
})

const smallestShare = 0.6

export const write =
  (text: string | undefined, look: TextLook): Maker =>
  ({ fonts, measure, shrink }, room, align) => {
    const words = text?.trim()
    if (!words) return undefined
    const { size, color, font = 'body', weight = 400, lineHeight = 1.35, most = 1, isTight } = look
    const { spacing, isUpper, isItalic, opacity, shadow, above } = look
    const widest = Math.max(1, Math.floor(room * most))
    const wanted: NewElement = {
      type: 'text',
      text: words,
      width: widest,
      fontFamily: fonts[font],
      fontSize: size * shrink,
      fontWeight: String(weight),
      lineHeight,
      fill: color,
      textAlign: align,
      ...(spacing && { letterSpacing: spacing }),
      ...(isUpper && { textTransform: 'uppercase' }),
      ...(isItalic && { fontStyle: 'italic' }),
      ...(opacity !== undefined && { opacity }),
      ...(shadow && { shadow }),
    }
    const longest = linePieces(words).reduce((best, word) => (word.length > best.length ? word : best), '')
    // A long word makes its own text smaller before all others follow.
    const share = widest / Math.max(1, measure.line({ ...wanted, text: longest }) * 1.01)
    const fontSize = size * shrink * Math.min(1, Math.max(share, smallestShare))
    const element = { ...wanted, fontSize }
    // A pixel more, so that rounding breaks no line.
    const width = isTight ? Math.min(widest, Math.ceil(measure.line(element)) + 1) : widest
    const height = Math.ceil(measure.height({ ...element, width }))
    return {
      width,
      height,
      above,
      base: fontSize * (lineHeight / 2 - 0.35),
      isCut: share < smallestShare,
      at: (x, y) => [{ ...element, x, y, width, height }],
    }
  }

/** Shapes and pictures of a fixed size, placed from its corner. */
export const drawing =
  (width: number, height: number, ...elements: NewElement[]): Maker =>
  () => ({
    width,
    height,
    at: (x, y) => elements.map((element) => ({ ...element, x: x + (element.x ?? 0), y: y + (element.y ?? 0) })),
  })

const drawn = (makers: Maker[], ...[sheet, room, align]: Parameters<Maker>): Piece[] =>
  makers.flatMap((make) => make(sheet, room, align) ?? [])

/** Pieces one below the other. */
export const column =
  (makers: Maker[], gap: number): Maker =>
  (sheet, room, align) => {
    const pieces = drawn(makers, sheet, room, align)
    const spaceOver = ({ above = 0 }: Piece, place: number) => (place > 0 ? gap + above : 0) * sheet.shrink
    const starts = pieces.map((_, place) =>
      pieces
        .slice(0, place + 1)
        .reduce((sum, piece, at) => sum + spaceOver(piece, at) + (at < place ? piece.height : 0), 0),
    )
    const shares = { left: 0, center: 0.5, right: 1 }
    return pieces.length === 0
      ? undefined
      : {
          width: room,
          height: (starts.at(-1) ?? 0) + (pieces.at(-1)?.height ?? 0),
          isCut: pieces.some(({ isCut }) => isCut),
          at: (x, y) =>
            pieces.flatMap((piece, place) =>
              piece.at(x + (room - piece.width) * shares[align], y + (starts[place] ?? 0)),
            ),
        }
  }

/** Pieces side by side, about one middle or on one line of writing. */
export const row =
  (makers: Maker[], gap: number, { isOnLine = false, above = 0 } = {}): Maker =>
  (sheet, room) => {
    const pieces = drawn(makers, sheet, room, 'left')
    if (pieces.length === 0) return undefined
    const width = pieces.reduce((sum, piece) => sum + piece.width, (pieces.length - 1) * gap)
    const height = Math.max(...pieces.map((piece) => piece.height))
    const lowest = Math.max(...pieces.map(({ base = 0 }) => base))
    const top = (piece: Piece) =>
      isOnLine ? height - piece.height - lowest + (piece.base ?? 0) : (height - piece.height) / 2
    return {
      width,
      height,
      above,
      isCut: width > room || pieces.some(({ isCut }) => isCut),
      at: (x, y) =>
        pieces.flatMap((piece, place) => {
          const before = pieces.slice(0, place).reduce((sum, one) => sum + one.width + gap, 0)
          return piece.at(x + before, y + top(piece))
        }),
    }
  }

/** A piece with a ground that goes beyond it by so much, upright and across. */
export const boxed =
  (make: Maker, [upright, across]: [number, number], look: Omit<NewElement, 'type'>, above = 0): Maker =>
  (sheet, room) => {
    const [y0, x0] = [upright * sheet.shrink, across * sheet.shrink]
    const inner = make(sheet, room - 2 * x0, 'center')
    if (!inner) return undefined
    const [width, height] = [inner.width + 2 * x0, inner.height + 2 * y0]
    return {
      width,
      height,
      above,
      isCut: inner.isCut,
      at: (x, y) => [{ type: 'rectangle', x, y, width, height, ...look }, ...inner.at(x + x0, y + y0)],
    }
  }

/** So round that its ends are half circles. */
export const fullyRound = 999

type ButtonLook = { above?: number; size?: number; padding?: [upright: number, across: number] }

/** The call to action. */
export const callToAction = (preview: CompositionPreview, look: ButtonLook = {}): Maker => {
  const { above = 0, size = 16, padding = [12, 28] } = look
  const { cta, ctaStyle, colorScheme } = preview
  const { ctaBackground: ground, ctaText } = colorScheme
  const isFilled = ctaStyle !== 'outline' && ctaStyle !== 'text'
  const color = isFilled ? ctaText : colorScheme.text
  const words = write(cta, { size, weight: 600, lineHeight: 1.2, color, isTight: true })
  const boxes: Record<string, Omit<NewElement, 'type'> | undefined> = {
    outline: { fill: 'transparent', stroke: color, strokeWidth: 2, strokeAlignment: 'inside', borderRadius: 8 },
    text: { fill: 'transparent' },
    pill: { fill: ground, borderRadius: fullyRound },
  }
  return boxed(words, padding, boxes[ctaStyle ?? ''] ?? { fill: ground, borderRadius: 8 }, above)
}
