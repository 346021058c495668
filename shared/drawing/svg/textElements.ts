import { runsToHtml } from '~/shared/drawing/elements/text/runsToHtml'
import { familyStack } from '~/shared/drawing/elements/text/textRunStyle'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { TextRun } from '~/shared/drawing/page/textFields'
import { boxAfter, type Box, identity, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'
import { drawnBounds } from '~/shared/drawing/vectors/paths/pathBoxes'
import {
  commandsToPathString,
  parsePathData,
  type PathCommand,
  scalePathCommand,
  transformPath,
} from '~/shared/drawing/vectors/paths/pathCommands'
import {
  attributeOf,
  childrenOf,
  elementWithId,
  idInUrl,
  numberIn,
  numbersIn,
  pixelsIn,
  type SvgNode,
} from '~/shared/drawing/vectors/svg/svgNode'
import { gradientRefToCssSorted } from '~/shared/drawing/vectors/svg/svgGradients'
import { shapeToPathData } from '~/shared/drawing/vectors/svg/svgShapes'
import { areaOf, letterSpacingFromDx, resolveHighlightColor } from '~/shared/drawing/vectors/svg/svgText'
import { parseTransform } from '~/shared/drawing/vectors/svg/svgTransforms'
import { type Look, lookOf } from '~/shared/drawing/vectors/svg/look'
import { plainColor } from './paints'
import { placeBox, round, scalesOf } from './placeBox'

type Run = TextRun & { fontSize: number; fill: string; fontFamily: string }
type Line = { x: number; y: number; end: number; anchor: string; runs: Run[] }

/** As high as letters of a font reach above and below their line, and how long words are in it. */
type Measure = (text: string, run: Run) => { width: number; above: number; below: number }

let context: CanvasRenderingContext2D | null | undefined

const measure: Measure = (
  text,
  { fontSize, fontFamily, fontWeight = 400, fontStyle = 'normal', letterSpacing = 0 },
) => {
  context ??= typeof document === 'undefined' ? null : document.createElement('canvas').getContext('2d')
  const spaces = text.length * letterSpacing * fontSize
  if (!context) return { width: text.length * fontSize * 0.5 + spaces, above: fontSize * 0.95, below: fontSize * 0.25 }
  context.font = `${fontStyle} ${fontWeight} ${fontSize}px ${familyStack(fontFamily)}`
  const { width, fontBoundingBoxAscent, fontBoundingBoxDescent } = context.measureText(text)
  return { width: width + spaces, above: fontBoundingBoxAscent, below: fontBoundingBoxDescent }
}

export type TextSurroundings = { root: SvgNode; matrix: Matrix; sourceId?: string }

const usualSize = 16

/** A size in "em" is a share of the size around it. */
const sizeOf = (look: Look, around: number) => pixelsIn(look['font-size'], around) ?? around

export function familyOf(look: Look, sourceId: string | undefined): string {
  const [first = ''] = (look['font-family'] ?? '').split(',')
  const name = first.trim().replaceAll(/["']/g, '')
  const plain = sourceId ? name.replace(new RegExp(`[-_]?${sourceId}\\d{0,3}$`), '') : name
  return plain || 'Golos Text'
}

function lookOfRun(
  look: Look,
  fontSize: number,
  shift: string | undefined,
  { root, sourceId }: TextSurroundings,
): Omit<Run, 'text'> {
  const { fill = '#000000' } = look
  const gradient = idInUrl(fill) ? gradientRefToCssSorted(root, fill) : undefined
  const color = plainColor(fill, look)
  const weight =
    { bold: 700, bolder: 700, normal: 400 }[look['font-weight'] ?? 'normal'] ?? numberIn(look['font-weight'], 400)
  const spacing = pixelsIn(look['letter-spacing'], fontSize)
  const decoration = look['text-decoration']
  return {
    fontSize,
    fontFamily: familyOf(look, sourceId),
    fontWeight: weight,
    fill: gradient ?? (color.alpha > 0 ? color.color : 'transparent'),
    ...(shift && shift !== 'baseline' && { verticalAlign: /^(-|sub)/.test(shift) ? 'sub' : 'super' }),
    ...(look['font-style'] && look['font-style'] !== 'normal' && { fontStyle: look['font-style'] }),
    ...(decoration && decoration !== 'none' && { textDecoration: decoration }),
    ...(spacing && { letterSpacing: round(spacing / fontSize) }),
  }
}

/** Letters that each have a place of their own are words with some space between their letters. */
function withSpacing(run: Run, span: SvgNode): Run {
  const places = numbersIn(attributeOf(span, 'x'))
  const { text, fontSize } = run
  const moved = letterSpacingFromDx(span)
  if (moved !== undefined) return { ...run, letterSpacing: round(moved / fontSize) }
  const count = Math.min(places.length, text.length)
  if (count < 3) return run
  const reach = (places[count - 1] ?? 0) - (places[0] ?? 0)
  const spacing = (reach - measure(text.slice(0, count - 1), run).width) / (count - 1) / fontSize
  return Math.abs(spacing) > 0.01 && Math.abs(spacing) < 2 ? { ...run, letterSpacing: round(spacing) } : run
}

const isUnseen = ({ fill }: Run) => fill === 'transparent'

const shares: Record<string, number> = { middle: 0.5, end: 1 }

/** The lines of a text, as its spans move on: each with its runs, from its own place. */
function readLines(text: SvgNode, around: Look, surroundings: TextSurroundings): Line[] {
  const lines: Line[] = []
  const at = { x: 0, y: 0 }
  function read(node: SvgNode, outer: Look, outerSize: number): void {
    const look = lookOf(node, outer)
    const size = sizeOf(attributeOf(node, 'font-size') ? look : {}, outerSize)
    const first = (name: string) =>
      pixelsIn(
        attributeOf(node, name)
          ?.trim()
          .split(/[\s,]+/)[0],
        size,
      )
    const [x, y, dx, dy] = [first('x'), first('y'), first('dx'), first('dy')]
    Object.assign(at, { x: (x ?? at.x) + (dx ?? 0), y: (y ?? at.y) + (dy ?? 0) })
    const isPlaced = x !== undefined || y !== undefined || !!dy
    let isOpen = !isPlaced && lines.length > 0
    for (const part of node.content) {
      if (typeof part !== 'string') {
        if (part.tag === 'tspan' || part.tag === 'a' || part.tag === 'textPath') read(part, look, size)
        isOpen = true
        continue
      }
      const isKept = look['white-space']?.startsWith('pre')
      const words = isKept ? part.replaceAll(/[\n\t]/g, ' ') : part.replaceAll(/\s+/g, ' ')
      if (!words.trim() && (!isOpen || !lines.at(-1)?.runs.length)) continue
      const run = withSpacing(
        { ...lookOfRun(look, size, attributeOf(node, 'baseline-shift'), surroundings), text: words },
        node,
      )
      const { width } = measure(words, run)
      const last = lines.at(-1)
      const isSameLine = last && Math.abs(last.y - at.y) < size * 0.3 && at.x >= last.x && at.x - last.end < size * 1.5
      if (last && (isOpen || isSameLine)) {
        const gap =
          at.x - last.end > size * 0.15 && !/\s$/.test(last.runs.at(-1)?.text ?? ' ') && !words.startsWith(' ')
        last.runs.push(gap ? { ...run, text: ` ${words}` } : run)
        last.end = Math.max(last.end, at.x) + width
      } else lines.push({ ...at, end: at.x + width, anchor: look['text-anchor'] ?? 'start', runs: [run] })
      at.x += width
      isOpen = true
    }
  }
  read(text, around, pixelsIn(around['font-size'], usualSize) ?? usualSize)
  return lines
    .map((line) => ({ ...line, runs: trimmed(line.runs) }))
    .filter(({ runs }) => runs.some((run) => run.text.trim()))
}

/** Blanks at both ends of a line are not seen. */
const trimmed = (runs: Run[]): Run[] =>
  runs.map((run, index) => {
    const start = index === 0 ? run.text.trimStart() : run.text
    return { ...run, text: index === runs.length - 1 ? start.trimEnd() : start }
  })

/** Lines with the same start and even steps between them are one text; others are texts of their own. */
function inTexts(lines: Line[]): Line[][] {
  const texts: Line[][] = []
  for (const line of lines) {
    const text = texts.at(-1)
    const [last, before] = [text?.at(-1), text?.at(-2)]
    const size = line.runs[0]?.fontSize ?? usualSize
    const step = last ? line.y - last.y : 0
    const isNext =
      last &&
      line.anchor === last.anchor &&
      Math.abs(line.x - last.x) < size * 0.2 &&
      step > size * 0.7 &&
      step < size * 2.6 &&
      (!before || Math.abs(step - (last.y - before.y)) < size * 0.15)
    if (text && isNext) text.push(line)
    else texts.push([line])
  }
  return texts
}

/** How far the line of the letters lies below the place that a text names. */
function dropOf(look: Look, { above, below }: { above: number; below: number }): number {
  const baseline = look['dominant-baseline'] ?? ''
  if (/^(middle|central)$/.test(baseline)) return (above - below) / 2
  return /^(hanging|text-before-edge|text-top)$/.test(baseline) ? above * 0.8 : 0
}

const aligns: Record<string, CanvasElement['textAlign']> = { middle: 'center', end: 'right' }

type Words = Omit<CanvasElement, 'id' | 'type'>

/** What only some of the words may have: a text as a whole would give it to the others, too. */
const ownLooks = ['fontStyle', 'textDecoration', 'letterSpacing'] as const

/** The look of a whole text: that of its first words, as far as all share it. */
function sharedLook(runs: Run[]): Run | undefined {
  const [first] = runs
  if (!first) return undefined
  const { verticalAlign: _, ...shared } = first
  for (const name of ownLooks) if (runs.some((run) => run[name] !== first[name])) delete shared[name]
  return shared
}

/** What the runs of a text say that the text itself doesn't. */
function differing({ text, ...run }: Run, base: Run, scale: number): TextRun {
  const own = Object.entries(run).filter(
    ([name, value]) => value !== Object.entries(base).find(([key]) => key === name)?.[1],
  )
  const look: TextRun = { text, ...Object.fromEntries(own) }
  return look.fontSize ? { ...look, fontSize: round(look.fontSize * scale) } : look
}

function textFields(
  lines: Line[],
  node: SvgNode,
  look: Look,
  { matrix }: TextSurroundings,
): { words: Words; box: Box } | undefined {
  const [first, last] = [lines[0], lines.at(-1)]
  const base = sharedLook(lines.flatMap((line) => line.runs))
  if (!first || !last || !base) return undefined
  const { high } = scalesOf(matrix)
  const step = lines.length > 1 ? (last.y - first.y) / (lines.length - 1) : base.fontSize * 1.2
  const reach = measure('', base)
  const { above, below } = reach
  const widths = lines.map(({ runs }) => runs.reduce((sum, run) => sum + measure(run.text, run).width, 0))
  const width = Math.max(...widths) + 1
  const share = shares[first.anchor] ?? 0
  const area = areaOf(node)
  const left = first.x - width * share
  const box = {
    x: left,
    y: first.y + dropOf(look, reach) - above - (step - above - below) / 2,
    width: area && !share ? Math.max(width, area.x + area.width - left) : width,
    height: step * lines.length,
  }
  const runs = lines.map((line) => line.runs.map((run) => differing(run, base, high)))
  const text = runs.map((line) => line.map((run) => run.text).join('')).join('\n')
  const isPlain = runs.length === 1 && runs[0]?.length === 1
  const letters = { x: left, y: first.y + dropOf(look, reach) - above * 0.7, width, height: above * 0.7 }
  const mark = resolveHighlightColor(node, letters)
  const { text: _, fontSize, ...style } = base
  const transform = look['text-transform']
  const opacity = plainColor(look.fill ?? '#000000', look).alpha * numberIn(look['fill-opacity'], 1)
  const line =
    look.stroke && !/^(none|transparent|url\()/.test(look.stroke) ? plainColor(look.stroke, look).color : undefined
  return {
    box: boxAfter(multiply(matrix, { ...identity, e: box.x, f: box.y }), box.width, box.height),
    words: {
      name: text.split('\n')[0]?.slice(0, 40),
      text,
      ...(!isPlain && {
        richText: runs.map((line) => `<div>${runsToHtml(line)}</div>`).join(''),
        content: runs.flatMap((line, index) => (index > 0 ? [{ text: '\n' }, ...line] : line)),
      }),
      ...style,
      fontSize: round(fontSize * high),
      lineHeight: round(step / fontSize),
      textAlign: aligns[first.anchor] ?? 'left',
      ...(!share && { textResize: 'auto-width' }),
      ...(!line && opacity > 0 && opacity < 1 && { opacity: round(opacity) }),
      ...(line && { textStroke: { width: round((pixelsIn(look['stroke-width']) ?? 1) * high), color: line } }),
      ...(mark && { textBackgroundColor: plainColor(mark, look).color }),
      ...(transform === 'uppercase' || transform === 'lowercase' || transform === 'capitalize'
        ? { textTransform: transform }
        : {}),
      ...placeBox(matrix, box, true),
    },
  }
}

/** The curve along which words run, and where on it they begin. */
function curveOf(text: SvgNode, root: SvgNode): { commands: PathCommand[]; start: string } | undefined {
  const span = childrenOf(text).find(({ tag }) => tag === 'textPath')
  const path = span && elementWithId(root, attributeOf(span, 'href')?.slice(1) ?? '')
  if (!path) return undefined
  const commands = transformPath(parsePathData(shapeToPathData(path)), parseTransform(attributeOf(path, 'transform')))
  return { commands, start: attributeOf(span, 'startOffset') ?? '0' }
}

const isDownwards = (look: Look) => /^(tb|vertical)/.test(look['writing-mode'] ?? '')

/** Where words begin on a curve, by where they are anchored. */
const usualStarts: Record<string, RegExp> = { start: /^0(%|px)?$/, middle: /^50%$/, end: /^100%$/ }

/** Whether elements cannot have a text as it is: its letters stand below one another, each is turned, or they lie on their outline. */
export function isDrawnText(text: SvgNode, look: Look, root: SvgNode): boolean {
  const curve = curveOf(text, root)
  const isUsual = !curve || usualStarts[look['text-anchor'] ?? 'start']?.test(curve.start.trim())
  const isOverlaid = !!look.stroke && look['paint-order']?.trim().startsWith('stroke')
  return isOverlaid || isDownwards(look) || !!attributeOf(text, 'rotate') || !isUsual
}

/** Words along a curve keep it. */
function bentFields(
  { words, box }: { words: Words; box: Box },
  commands: PathCommand[],
  { matrix }: TextSurroundings,
): { words: Words; box: Box } {
  const curve = drawnBounds(commands) ?? box
  const { high } = scalesOf(matrix)
  const moved = commands.map((command) => scalePathCommand(command, high, high, -curve.x * high, -curve.y * high))
  const { textResize: _, richText: __, lineHeight: ___, ...others } = words
  return {
    box: boxAfter(multiply(matrix, { ...identity, e: curve.x, f: curve.y }), curve.width, curve.height),
    words: {
      ...others,
      textPath: 'custom',
      textPathData: commandsToPathString(moved, (value) => String(round(value))),
      ...placeBox(matrix, curve, true),
    },
  }
}

/** The texts that a text of a drawing becomes, with the boxes that they fill on the page. */
export function textsOf(node: SvgNode, around: Look, surroundings: TextSurroundings) {
  const look = lookOf(node, around)
  const curve = curveOf(node, surroundings.root)
  return inTexts(readLines(node, around, surroundings)).flatMap((lines) => {
    const fields = textFields(lines, node, look, surroundings)
    // Many programs lay words that are not seen over those that they have drawn.
    if (!fields || (!fields.words.textStroke && lines.every(({ runs }) => runs.every(isUnseen)))) return []
    if (curve) return bentFields(fields, curve.commands, surroundings)
    const { x, y, width, height } = fields.box
    return isDownwards(look)
      ? { ...fields, box: { x: x - height, y, width: 2 * height, height: width + height } }
      : fields
  })
}
