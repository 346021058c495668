import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { handDown } from '~/shared/drawing/vectors/svg/look'
import { plainColor } from '~/shared/drawing/svg/paints'
import { isShapeTag } from '~/shared/drawing/vectors/svg/svgShapes'
import { descendantsOf, type SvgNode } from '~/shared/drawing/vectors/svg/svgNode'
import { writeSvg } from '~/shared/drawing/vectors/svg/writeSvg'
import { hasDrawnColors } from './hasDrawnColors'
import { extractSvgShapes, groupSvgColors, setSvgShapeColor, type SvgShapeItem } from './svgShapes'
import { readWhole } from './svgTexts'

type Side = 'fill' | 'stroke'

/** One colour of an illustration, with all that has it. */
export type ArtworkColor = { key: string; name: string; color: string; parts: { index: number; side: Side }[] }

/** A shape of an illustration: an element of its own, or one within an element that is a drawing. */
type Part = SvgShapeItem & { elementId: string; inner?: number }

function writePlainColors({ attributes }: SvgNode): void {
  for (const side of ['fill', 'stroke'] as const) {
    const paint = attributes.get(side) ?? (side === 'fill' ? '#000000' : 'none')
    const isColor = !/^(none|transparent|url\()/.test(paint)
    if (isColor) attributes.set(side, plainColor(paint, Object.fromEntries(attributes)).color)
  }
}

const plainDrawings = new Map<string, string>()

/** A drawing whose shapes say all of their colours themselves. */
function plainDrawing(markup: string): string {
  const known = plainDrawings.get(markup)
  if (known !== undefined) return known
  const root = readWhole(markup)
  if (root) {
    handDown(root)
    for (const node of descendantsOf(root)) if (isShapeTag(node.tag)) writePlainColors(node)
  }
  const plain = root ? writeSvg(root) : markup
  if (plainDrawings.size > 50) plainDrawings.clear()
  plainDrawings.set(markup, plain)
  // Changed colours give a drawing that is plain already.
  plainDrawings.set(plain, plain)
  return plain
}

const isPlain = (paint: unknown): paint is string => typeof paint === 'string' && /^#[\da-f]{6}$/i.test(paint)
const drawnShapes = new Set(['rectangle', 'circle', 'shape', 'svg-path', 'text'])
const textIn = (value: unknown) => (typeof value === 'string' ? value : undefined)

function partsOf(elements: CanvasElement[]): Part[] {
  const masks = new Set(elements.map(({ mask }) => mask?.nodeId))
  const seen = elements.filter(({ id }) => !masks.has(id))
  const parts = seen.flatMap((element): Part[] => {
    const { id: elementId, name = '', type, fill, stroke, strokeWidth, svgContent, metadata } = element
    if (hasDrawnColors(element)) {
      return extractSvgShapes(plainDrawing(svgContent ?? '')).map((item) => ({ ...item, elementId, inner: item.index }))
    }
    const marks = { pickerId: textIn(metadata?.pickerId), pickerName: textIn(metadata?.pickerName) }
    const colors = {
      fill: isPlain(fill) ? fill : undefined,
      stroke: strokeWidth && isPlain(stroke) ? stroke : undefined,
    }
    return drawnShapes.has(type) ? [{ index: 0, label: name, tag: 'path', elementId, ...colors, ...marks }] : []
  })
  return parts.map((part, index) => ({ ...part, index }))
}

/** The few colours of an illustration. What the artwork marks as one group has a colour for itself. */
export function artworkColors(elements: CanvasElement[]): { parts: Part[]; colors: ArtworkColor[] } {
  const parts = partsOf(elements)
  const marked = new Set(parts.flatMap(({ pickerId }) => pickerId ?? []))
  const colors = new Map<string, ArtworkColor>()
  for (const { pickerId, pickerName, curveIndices, ...group } of groupSvgColors(parts)) {
    for (const side of ['fill', 'stroke'] as const) {
      const color = group[side]?.toLowerCase()
      if (!isPlain(color)) continue
      const key = marked.has(pickerId) ? `${pickerId} ${side}` : color
      const known = colors.get(key) ?? {
        key,
        name: marked.has(pickerId) ? pickerName : color.toUpperCase(),
        color,
        parts: [],
      }
      const wanted = curveIndices.filter((index) => isPlain(parts[index]?.[side]))
      colors.set(key, { ...known, parts: [...known.parts, ...wanted.map((index) => ({ index, side }))] })
    }
  }
  return { parts, colors: [...colors.values()] }
}

/** What changes in an element when parts of the illustration get another colour. */
export function recolored(
  element: CanvasElement,
  parts: Part[],
  wanted: ArtworkColor['parts'],
  color: string,
): ElementPatch {
  const patch: ElementPatch = {}
  for (const { index, side } of wanted) {
    const part = parts[index]
    if (part?.elementId !== element.id) continue
    if (part.inner === undefined) patch[side] = color
    else
      patch.svgContent = setSvgShapeColor(
        patch.svgContent ?? plainDrawing(element.svgContent ?? ''),
        part.inner,
        side,
        color,
      )
  }
  return patch
}
