import { contrastOf, readableOn } from '~/packages/core/brand/brandTheme'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement, NewElement, Point, Shadow } from '~/shared/drawing/page/element'
import { column, fontsOf, type Measure, type Sheet } from './pieces'
import type { CompositionPreview, FreeElement } from './compositionPreview'
import { decorationLayer } from './decorationLayer'
import { layoutOf } from './layouts'
import { socialOverlay } from './socialOverlay'

type Size = { width: number; height: number }
/** Only what has a place of its own has a name, too. */
type Drawn = NewElement & { id?: string }

/** The shorter side of what compositions are laid out on. */
const side = 400

/** How much smaller texts get, step by step, until they have room. */
const shrinks = [0.9, 0.8, 0.7, 0.6, 0.5, 0.42, 0.35, 0.28]

const scaledShadow = (shadow: Shadow, factor: number): Shadow => {
  const { offsetX = 0, offsetY = 0, blur = 0 } = shadow
  return { ...shadow, offsetX: offsetX * factor, offsetY: offsetY * factor, blur: blur * factor }
}

/** All lengths that compositions use, in pixels of the page. */
function enlarged<Element extends NewElement>(element: Element, factor: number): Element {
  const next = { ...element }
  for (const field of ['x', 'y', 'width', 'height', 'fontSize', 'borderRadius', 'strokeWidth'] as const) {
    const length = element[field]
    if (length !== undefined) Object.assign(next, { [field]: Math.round(length * factor * 100) / 100 })
  }
  return element.shadow ? { ...next, shadow: scaledShadow(element.shadow, factor) } : next
}

/** Elements with places of their own, the highest last. */
function freeElementsLayer(preview: CompositionPreview, { width, height, measure }: Sheet): Drawn[] {
  const fonts = fontsOf(preview)
  const drawn = (element: FreeElement, at: number): Drawn => {
    const {
      id = `element-${at}`,
      type,
      text,
      role = 'body',
      fontSize = 16,
      weight,
      align,
      color,
      opacity,
      radius,
    } = element
    const place = {
      id,
      x: (element.x / 100) * width,
      y: (element.y / 100) * height,
      width: (element.width / 100) * width,
      height: (element.height / 100) * height,
      ...(opacity !== undefined && { opacity }),
    }
    const { text: ink, accent } = preview.colorScheme
    if (type === 'text') {
      const look = { fontFamily: fonts[role], fontWeight: String(weight ?? (role === 'headline' ? 700 : 400)) }
      const words = { ...place, ...look, type, text, lineHeight: 1.2, fill: color ?? ink, textAlign: align ?? 'left' }
      const sizes = [1, ...shrinks].map((share) => fontSize * share)
      const fitting = sizes.find((size) => measure.height({ ...words, fontSize: size }) <= place.height)
      return { ...words, fontSize: fitting ?? sizes.at(-1) }
    }
    if (type === 'logo') {
      const { url, storageKey } = preview.logo ?? {}
      return {
        ...place,
        type,
        imageSrc: url,
        ...(storageKey && { imageStorageKey: storageKey }),
        imageObjectFit: 'contain',
      }
    }
    return { ...place, type, fill: color ?? accent, ...(radius && { borderRadius: radius }) }
  }
  return (preview.elements ?? [])
    .toSorted((one, other) => (one.zIndex ?? 0) - (other.zIndex ?? 0))
    .filter(({ type }) => type !== 'logo' || preview.logo)
    .map(drawn)
}

const starts = { top: 0, middle: 0.5, bottom: 1 }

/** What lies at the upper and the lower edge of the page keeps its room. */
function takenRoom({ decorations = [], social }: CompositionPreview) {
  const isAt = (edge: string) => decorations.some(({ position }) => position.includes(edge))
  const tags = social?.hashtags?.length ? 40 : 0
  return {
    top: isAt('top') || social?.handle ? 52 : 0,
    bottom: Math.max(isAt('bottom') ? 68 : 0, social?.showSwipeIndicator ? 80 + tags : tags && 20 + tags),
  }
}

/** The words in their place, and whether all of them have room there. */
function placedWords(preview: CompositionPreview, sheet: Sheet) {
  const layout = layoutOf(preview, sheet)
  const { area = { x: 0, y: 0, width: sheet.width, height: sheet.height }, margin, gap } = layout
  const { across = 'center', down = 'middle', words } = layout
  const { sides, top = sides, bottom = sides } = margin
  const taken = takenRoom(preview)
  const isAtTop = area.y === 0
  const isAtBottom = area.y + area.height >= sheet.height
  const start = Math.max(top * side, isAtTop ? taken.top : 0)
  const end = Math.max(bottom * side, isAtBottom ? taken.bottom : 0)
  const room = { width: area.width - 2 * sides * side, height: area.height - start - end }
  const piece = column(words, gap)(sheet, room.width, across)
  const free = room.height - (piece?.height ?? 0)
  const elements = piece?.at(area.x + sides * side, area.y + start + Math.max(0, free) * starts[down]) ?? []
  return { layout, elements, fits: free >= 0 && !piece?.isCut }
}

const isWithin = ({ type, x = 0, y = 0, width = 0, height = 0 }: NewElement, at: Point): boolean => {
  const [across, upright] = [(at.x - x) / (width || 1) - 0.5, (at.y - y) / (height || 1) - 0.5]
  return type === 'circle' ? Math.hypot(across, upright) <= 0.5 : Math.max(Math.abs(across), Math.abs(upright)) <= 0.5
}

/** The plain colour of an area; nothing for what lets others through, or is no area. */
function colorOf({ type, fill, opacity = 1, clipFrameConfig }: NewElement): string | undefined {
  const color = type === 'clip-frame' ? clipFrameConfig?.placeholderFill : fill
  const isArea = type === 'clip-frame' || type === 'rectangle' || type === 'circle'
  return isArea && opacity === 1 && typeof color === 'string' && /^#.{6}$/.test(color) ? color : undefined
}

/** The colour that lies at a place, on which more is to be laid. */
const groundFinder = (elements: NewElement[], background: string) => (at: Point) => {
  const area = elements.findLast((element) => colorOf(element) && isWithin(element, at))
  return (area && colorOf(area)) ?? background
}

/** What the composition itself shows, with all of its words. */
function contentOf(preview: CompositionPreview, sheet: Sheet): Drawn[] {
  if (preview.elements?.length) return freeElementsLayer(preview, sheet)
  let words = placedWords(preview, sheet)
  for (const shrink of shrinks) {
    if (words.fits) break
    words = placedWords(preview, { ...sheet, shrink })
  }
  return [...(words.layout.ground ?? []), ...words.elements]
}

function layersOf(preview: CompositionPreview, sheet: Sheet): Drawn[] {
  const { accent, background, text } = preview.colorScheme
  const content = contentOf(preview, sheet)
  const groundAt = groundFinder(content, background)
  const seenAt = (least: number) => (at: Point) => {
    const ground = groundAt(at)
    return [accent, background, text].find((color) => contrastOf(color, ground) >= least) ?? readableOn(ground)
  }
  return [
    ...content,
    ...(preview.social ? socialOverlay(preview.social, seenAt(4.5), sheet) : []),
    ...decorationLayer(preview.decorations, seenAt(1.5), sheet),
  ]
}

/** A composition as a page of that size, of ordinary elements: what shows it and what opens it take the same ones. */
export function composedPage(preview: CompositionPreview, size: Size, measure: Measure): DesignPage {
  const factor = Math.min(size.width, size.height) / side
  const asSeen = (read: (text: NewElement) => number) => (text: NewElement) => read(enlarged(text, factor)) / factor
  const sheet: Sheet = {
    width: size.width / factor,
    height: size.height / factor,
    fonts: fontsOf(preview),
    measure: { height: asSeen(measure.height), line: asSeen(measure.line) },
    shrink: 1,
  }
  const elements = layersOf(preview, sheet).map(({ id = crypto.randomUUID(), ...element }): CanvasElement => ({
    id,
    ...enlarged(element, factor),
  }))
  const background = { id: crypto.randomUUID(), type: 'color' as const, color: preview.colorScheme.background }
  return { id: crypto.randomUUID(), name: preview.headline, ...size, background, elements }
}
