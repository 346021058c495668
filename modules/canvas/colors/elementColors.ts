import { readAlphaColor } from '~/modules/canvas/editor/inspector/alphaColor'
import { recoloredWords } from '~/modules/canvas/text/textPatch'
import { colorOfPart, partsOf } from '~/shared/drawing/elements/chart/chartConfig'
import { withChart } from '~/shared/drawing/elements/chart/withChart'
import type { CanvasElement, ElementPatch, Paint } from '~/shared/drawing/page/element'
import type { VectorColor } from '~/shared/drawing/page/gradient'
import { isCssGradient } from '~/shared/drawing/paint/cssGradients'
import { markupInPaint } from '~/shared/drawing/paint/storedSvg'
import { vectorColorToCss } from '~/shared/drawing/paint/vectorGradients'

/** Another colour for one of a design; nothing where it stays. */
export type Replace = (color: unknown) => string | undefined

/**
 * One form for a colour, "#B9563A". Names of colours and "hsl(…)" stay as they are: a design has so many ways to write black
 * that only plain ones count as its colours.
 */
export function normalizeColorHex(color: string): string {
  const parts = /^rgba?\((\d+)\s*,\s*(\d+)\s*,\s*(\d+)(?=[\s,)])/.exec(color)?.slice(1)
  if (parts) return `#${parts.map((part) => Number(part).toString(16).padStart(2, '0')).join('')}`.toUpperCase()
  if (!color.startsWith('#')) return color
  return (color.length === 4 ? color.replace(/[\da-f]/gi, '$&$&') : color).toUpperCase()
}

/** However much of it shines through, it is one colour; nothing for gradients and what is not seen. */
export function plainColor(paint: unknown): string | undefined {
  if (typeof paint !== 'string' || !normalizeColorHex(paint).startsWith('#')) return undefined
  const { color, opacity } = readAlphaColor(paint)
  return opacity > 0 ? color.toUpperCase() : undefined
}

const written = /#[\da-f]{3,8}\b|rgba?\([^()]*\)/gi
/** The same text where no colour in it changes. */
const inText = (text: string, replace: Replace) => text.replace(written, (color) => replace(color) ?? color)

function vectorColor(color: VectorColor, replace: Replace): VectorColor {
  const next = replace(vectorColorToCss(color))
  if (!next) return color
  const [r = 0, g = 0, b = 0] = [1, 3, 5].map((at) => Number.parseInt(next.slice(at, at + 2), 16) / 255)
  return { type: 'rgb', r, g, b, ...(color.type === 'rgb' && color.a !== undefined && { a: color.a }) }
}

/** A colour, or a gradient with its colours. */
export function repainted(paint: Paint | undefined, replace: Replace): Paint | undefined {
  if (typeof paint === 'object') {
    const stops = paint.stops.map((stop) => {
      const color = vectorColor(stop.color, replace)
      return color === stop.color ? stop : { ...stop, color }
    })
    return stops.some((stop, at) => stop !== paint.stops[at]) ? { ...paint, stops } : undefined
  }
  if (!isCssGradient(paint)) return replace(paint)
  const next = inText(paint, replace)
  return next === paint ? undefined : next
}

/** All fields of a record that are colours, at whatever depth; the same record where none changes. */
function repaintedFields<Fields extends object>(fields: Fields, replace: Replace): Fields {
  const entries = Object.entries(fields).map(([name, value]: [string, unknown]) => {
    if (typeof value === 'object' && value !== null) return [name, repaintedFields(value, replace)] as const
    return [name, /color$/i.test(name) ? (replace(value) ?? value) : value] as const
  })
  if (entries.every(([name, value]) => value === fields[name as keyof Fields])) return fields
  return (Array.isArray(fields) ? entries.map(([, value]) => value) : Object.fromEntries(entries)) as Fields
}

const inOwnColors = new Set<string | undefined>(['image', 'logo', 'chart', 'diagram'])

/**
 * A drawing changes its colours with the design, unless a gradient or a pattern paints it as a whole. Those under the colour of
 * its element are not seen, as the black of a code.
 */
function repaintedMarkup(element: CanvasElement, replace: Replace): string | undefined {
  const { type, svgContent, fill, svgBackgroundColor: ground } = element
  if (!svgContent || typeof fill === 'object' || /url\(|gradient\(/.test(fill ?? '')) return undefined
  const isPainted = fill && fill !== 'transparent' && !inOwnColors.has(type)
  const seen = (isPainted ? markupInPaint(svgContent, fill, ground) : svgContent).toLowerCase()
  const next = svgContent.replace(
    /(?<!&|url\(["']?|href=["'])#(?:[\da-f]{6}|[\da-f]{3})\b/gi,
    (color) => (seen.includes(color.toLowerCase()) && replace(color)) || color,
  )
  return next === svgContent ? undefined : next
}

function repaintedChart(element: CanvasElement, replace: Replace): ElementPatch {
  const { chartConfig: config, chartSvgContent } = element
  if (config) {
    const before = partsOf(config).map((_part, at) => colorOfPart(config, at))
    const colors = before.map((color) => replace(color) ?? color)
    const textColor = config.textColor && (replace(config.textColor) ?? config.textColor)
    const isSame = textColor === config.textColor && colors.every((color, at) => color === before[at])
    return isSame ? {} : withChart(element, { ...config, colors, textColor })
  }
  // Older charts are drawings alone.
  const next = chartSvgContent && inText(chartSvgContent, replace)
  return next && next !== chartSvgContent ? { chartSvgContent: next } : {}
}

/** What changes in an element when colours are replaced wherever it has them: as a whole, in words, cells and charts. */
export function repaintedElement(
  element: CanvasElement,
  replace: Replace,
  inWords = replace,
): ElementPatch | undefined {
  const { fill, stroke, tableConfig, textBackgroundColor, textStroke } = element
  const patch: ElementPatch = element.type === 'text' ? recoloredWords(element, inWords) : {}
  const [nextFill, nextStroke] = [repainted(fill, replace), repainted(stroke, replace)]
  const [markup, highlight] = [repaintedMarkup(element, replace), replace(textBackgroundColor)]
  if (nextFill !== undefined) patch.fill = nextFill
  if (nextStroke !== undefined) patch.stroke = nextStroke
  if (markup !== undefined) patch.svgContent = markup
  if (highlight !== undefined) patch.textBackgroundColor = highlight
  const outline = textStroke && replace(textStroke.color)
  if (textStroke && outline) patch.textStroke = { ...textStroke, color: outline }
  const table = tableConfig && repaintedFields(tableConfig, replace)
  if (table !== tableConfig) patch.tableConfig = table
  if (element.type === 'chart') Object.assign(patch, repaintedChart(element, replace))
  return Object.keys(patch).length > 0 ? patch : undefined
}

const known = new WeakMap<CanvasElement, string[]>()

/** The colours of an element, once for each place where it has them; a colour of words once. */
export function colorsOfElement(element: CanvasElement): string[] {
  const before = known.get(element)
  if (before) return before
  const colors: string[] = []
  const words = new Set<string>()
  const note = (add: (color: string) => void) => (paint: unknown) => {
    const color = plainColor(paint)
    if (color) add(color)
    return undefined
  }
  repaintedElement(
    element,
    note((color) => colors.push(color)),
    note((color) => words.add(color)),
  )
  words.delete(plainColor(element.fill) ?? '')
  const found = [...colors, ...words]
  known.set(element, found)
  return found
}
