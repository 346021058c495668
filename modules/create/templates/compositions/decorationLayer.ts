import { contrastOf, readableOn } from '~/packages/core/brand/brandTheme'
import { translations } from '~/packages/core/translations'
import type { NewElement, Point } from '~/shared/drawing/page/element'
import type { DecorativeElement } from './compositionPreview'
import { isMark, mark } from './marks'
import { boxed, column, drawing, fullyRound, type Maker, type Piece, row, type Sheet, write } from './pieces'

const edge = 16

/** Goes up and back: for good in a preview, once when the page opens elsewhere. */
export const rising = { type: 'bounce', direction: 'up', duration: 1500 } as const

function badge({ content, style }: DecorativeElement, color: string): Maker {
  // White, unless the brand's colour is as pale.
  const ink = style || contrastOf(color, '#ffffff') >= 3 ? '#ffffff' : readableOn(color)
  const letters = { size: 12, weight: 700, lineHeight: 1.2, isUpper: true, spacing: 0.5 / 12, color: ink }
  const words = write(content || translations.t('studio:compositions.new', 'NEW'), { ...letters, isTight: true })
  const kinds: Record<string, { sign: NewElement; fill: string; borderRadius: number } | undefined> = {
    urgent: { sign: mark('alert', 14, '#ffffff'), fill: '#ef4444', borderRadius: fullyRound },
    premium: { sign: mark('star', 14, '#ffffff', true), fill: '#f59e0b', borderRadius: 4 },
  }
  const { sign, ...look } = kinds[style ?? ''] ?? { sign: undefined, fill: color, borderRadius: fullyRound }
  const shadow = { enabled: true, offsetX: 0, offsetY: 4, blur: 12, color: '#00000033' }
  return boxed(sign ? row([drawing(14, 14, sign), words], 6) : words, [8, 16], { ...look, shadow })
}

function arrow({ style }: DecorativeElement, color: string): Maker {
  const isDown = style === 'down'
  const caption = isDown
    ? translations.t('studio:assistant.swipeDown', 'Swipe Down')
    : translations.t('studio:assistant.swipeUp', 'Swipe Up')
  const words = write(caption, { size: 11, isUpper: true, isTight: true, color })
  return tight([drawing(28, 28, mark(isDown ? 'arrow-down' : 'arrow-up', 28, color)), words], 4)
}

/** A column no wider than its widest piece. */
export const tight =
  (makers: Maker[], gap: number): Maker =>
  (sheet, room) => {
    const widths = makers.map((make) => make(sheet, room, 'center')?.width ?? 0)
    return column(makers, gap)(sheet, Math.max(...widths), 'center')
  }

function shape(name: string, color: string): Maker | undefined {
  const box = (width: number, height = width) => ({ x: 0, y: 0, width, height })
  switch (name) {
    case 'circle':
      return drawing(80, 80, { type: 'circle', ...box(80), fill: color, opacity: 0.3 })
    case 'ring': {
      const line = { stroke: color, strokeWidth: 4, strokeAlignment: 'inside' as const }
      return drawing(100, 100, { type: 'circle', ...box(100), fill: 'transparent', ...line, opacity: 0.4 })
    }
    case 'square':
      return drawing(60, 60, { type: 'rectangle', ...box(60), fill: color, opacity: 0.25, rotation: 15 })
    case 'triangle':
      return drawing(80, 70, { type: 'shape', shape: 'triangle', ...box(80, 70), fill: color, opacity: 0.3 })
    default:
      return undefined
  }
}

function pattern(name: string, color: string): Maker | undefined {
  if (name === 'dots') {
    const dots = Array.from({ length: 16 }, (_, at): NewElement => {
      const place = { x: (at % 4) * 16, y: Math.floor(at / 4) * 16 }
      return { type: 'circle', ...place, width: 8, height: 8, fill: color, opacity: 0.4 }
    })
    return drawing(80, 80, ...dots)
  }
  if (name !== 'lines') return undefined
  const bars = [0.6, 0.7, 0.8, 0.9, 1].map((share, at): NewElement => ({
    type: 'rectangle',
    x: 0,
    y: at * 9,
    width: 60 * share,
    height: 3,
    fill: color,
    opacity: 0.3,
  }))
  return drawing(60, 60, ...bars)
}

function drawingOf(decoration: DecorativeElement, color: string): Maker | undefined {
  const { type, content } = decoration
  switch (type) {
    case 'badge':
      return badge(decoration, color)
    case 'arrow':
      return arrow(decoration, color)
    case 'icon': {
      const name = content && ['star', 'zap', 'heart', 'gift', 'clock', 'tag'].includes(content) ? content : 'sparkle'
      return drawing(32, 32, mark(isMark(name) ? name : 'sparkle', 32, color, ['star', 'zap', 'heart'].includes(name)))
    }
    case 'shape':
      return shape(content || 'circle', color)
    case 'sticker':
      return write(content || '✨', { size: 40, lineHeight: 1.2, color, isTight: true })
    case 'pattern':
      return pattern(content || 'dots', color)
    default:
      return undefined
  }
}

/** Beside the edges that a position names; one that names none is the corner of the page. */
function placeOf(position: string, { width, height }: Piece, sheet: Sheet): { x: number; y: number } {
  const [left, right] = [edge, sheet.width - width - edge]
  const [top, bottom] = [edge, sheet.height - height - edge]
  const middle = (sheet.width - width) / 2
  const places: Record<string, { x: number; y: number } | undefined> = {
    'top-left': { x: left, y: top },
    'top-right': { x: right, y: top },
    'bottom-left': { x: left, y: bottom },
    'bottom-right': { x: right, y: bottom },
    'center-top': { x: middle, y: top },
    'center-bottom': { x: middle, y: bottom },
  }
  return places[position] ?? { x: 0, y: 0 }
}

/** A colour that is seen at a place of the page. */
export type ColorAt = (place: Point) => string

/** Badges, arrows, icons, shapes, stickers and patterns, which lie over everything. */
export function decorationLayer(
  decorations: DecorativeElement[] | undefined,
  accentAt: ColorAt,
  page: Sheet,
): NewElement[] {
  const sheet = { ...page, shrink: 1 }
  return (decorations ?? []).flatMap((decoration) => {
    const draw = (color: string) => drawingOf(decoration, color)?.(sheet, sheet.width - 2 * edge, 'center')
    // Its size says where it lies, and its place which colour is seen there.
    const piece = draw(decoration.color ?? '#000000')
    if (!piece) return []
    const { x, y } = placeOf(decoration.position, piece, sheet)
    const color = decoration.color || accentAt({ x: x + piece.width / 2, y: y + piece.height / 2 })
    const elements = draw(color)?.at(x, y) ?? []
    return decoration.type === 'arrow' ? elements.map((element) => ({ ...element, animation: rising })) : elements
  })
}
