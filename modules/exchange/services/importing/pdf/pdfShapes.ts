/*
 * Turns a path mark into a rectangle or a free shape, and inks into paints. The path is measured
 * with its line, held against clip and page, and dropped if nothing is left. The clip is then left
 * out, taken into the size of a rectangle or kept as a clipPath. Gradient, path and clip are all
 * counted from the corner of one box, so that box has to be settled before any of them is written.
 */
import type { CanvasElement, Paint } from '~/shared/drawing/page/element'
import type { GradientStop } from '~/shared/drawing/page/gradient'
import { parsePdfColor } from '~/modules/exchange/services/pdf/pdfColors'
import { applyMatrix, type Box, identity } from '~/shared/drawing/vectors/geometry'
import { isAxisAlignedRectPath } from '~/shared/drawing/vectors/paths/pathBoxes'
import {
  commandsToCompactPathString,
  type PathCommand,
  type PathData,
  transformPath,
} from '~/shared/drawing/vectors/paths/pathCommands'
import { boxAsPath, boxOfPath, commonPart, liesIn } from './pdfClips'
import type { PdfInk, PdfMark } from './pdfMarks'

type PathMark = Extract<PdfMark, { kind: 'path' }>

export const round = (value: number) => Math.round(value * 100) / 100
/** Without what nobody sees behind the comma. */
export const rounded = (command: PathCommand): PathCommand =>
  Object.fromEntries(
    Object.entries(command).map(([name, value]) => [name, typeof value === 'number' ? round(value) : value]),
  ) as PathCommand

/** A path as text, from the corner of its element. */
export const pathWithin = ({ commands }: PathData, { x, y }: Box): string =>
  commandsToCompactPathString(transformPath(commands, { ...identity, e: -x, f: -y }).map(rounded))

/** A colour, or a gradient that counts from the corner of a box. */
export function paintOf(ink: PdfInk | undefined, { x, y }: Box): Paint | undefined {
  if (ink === undefined || typeof ink === 'string') return ink
  const { kind, matrix, radii } = ink
  const place = ([across = 0, down = 0]: number[]) => {
    const point = applyMatrix(matrix, { x: across, y: down })
    return { x: round(point.x - x), y: round(point.y - y) }
  }
  const [from, to] = [place(ink.from), place(ink.to)]
  const stops = ink.stops.map(([offset, color]): GradientStop => {
    // A colour that can't be read becomes black.
    const { r, g, b } = parsePdfColor(color) ?? { r: 0, g: 0, b: 0 }
    return { offset, color: { type: 'rgb', r: r * 255, g: g * 255, b: b * 255 } }
  })
  if (kind === 'axial') return { type: 'linear', x1: from.x, y1: from.y, x2: to.x, y2: to.y, stops }
  // A radius has one number, though the matrix may stretch two ways. The root of the area's growth
  // stands for both: 2 across and 8 down give 4.
  const scale = Math.sqrt(Math.abs(matrix.a * matrix.d - matrix.b * matrix.c))
  const [first, last] = radii
  // The wider circle is the end, whichever the file names first.
  const isOutwards = last >= first
  const centre = isOutwards ? to : from
  const focus = isOutwards ? from : to
  // Turned about, stops at 0, 0.3 and 1 become 1, 0.7 and 0, and reversing the list makes the
  // offsets rise again.
  const all = isOutwards ? stops : stops.map((stop) => ({ ...stop, offset: 1 - stop.offset })).toReversed()
  const r = round(Math.max(first, last) * scale)
  return { type: 'radial', cx: centre.x, cy: centre.y, r, fx: focus.x, fy: focus.y, stops: all }
}

/**
 * An outer edge may lie up to the slack inside the inner one and still count as covering it.
 */
export const covers = (outer: Box, inner: Box, slack = 0.5): boolean =>
  outer.x <= inner.x + slack &&
  outer.y <= inner.y + slack &&
  outer.x + outer.width >= inner.x + inner.width - slack &&
  outer.y + outer.height >= inner.y + inner.height - slack

/**
 * Looked up by the numbers in the mark's cap and join, so the order matters.
 */
const caps = ['butt', 'round', 'square'] as const
const joins = ['miter', 'round', 'bevel'] as const

/** A drawn path as a shape whose points can be moved; nothing where none of it is seen. */
export function shapeElement(mark: PathMark, page: Box): CanvasElement | undefined {
  const { path, fill, line, clip, cover, blend } = mark
  const own = boxOfPath(path)
  const cut = clip && boxOfPath(clip)
  if (!own) return undefined
  // A line reaches half its width beyond its path. Without this a level stroke, whose path has no
  // height, would be dropped as unseen.
  const half = (line?.width ?? 0) / 2
  const seen = { x: own.x - half, y: own.y - half, width: own.width + 2 * half, height: own.height + 2 * half }
  const room = cut ? commonPart(cut, page) : page
  const visible = commonPart(seen, room)
  if (visible.width <= 0 || visible.height <= 0) return undefined
  const isBox = !line && isAxisAlignedRectPath(path.commands)
  const isBoxCut = clip && isAxisAlignedRectPath(clip.commands)
  // A round clip may be as wide as what it cuts the corners off.
  const isWholeCut = !clip || (covers(cut ?? page, seen) && (isBoxCut || liesIn(line ? boxAsPath(seen) : path, clip)))
  // A box cut by a box is just a smaller box: from 100 to 300, cut at 150, it runs from 150 to 300
  // and needs no clipPath. Any other shape keeps its own box.
  const isCutBox = isBox && isBoxCut && !isWholeCut
  const box = isCutBox ? visible : own
  const ink = paintOf(fill, box)
  // What has no height could not be taken hold of.
  const size = { width: Math.max(round(box.width), 0.1), height: Math.max(round(box.height), 0.1) }
  // Where there is only a line, its cover and the mark's are multiplied into one opacity: 0.5 and
  // 0.5 give 0.25. Beside a fill the line keeps its own, in percent.
  return {
    id: crypto.randomUUID(),
    type: isBox ? 'rectangle' : 'svg-path',
    x: round(box.x),
    y: round(box.y),
    ...size,
    ...(!isBox && { svgPathData: pathWithin(path, box), fillRule: path.fillRule }),
    fill: ink ?? 'transparent',
    ...(line && {
      stroke: line.ink,
      strokeWidth: round(line.width),
      strokeCap: caps[line.cap],
      strokeJoin: joins[line.join],
      ...(line.dash.some((length) => length > 0) && { strokeDashArray: line.dash.map(round) }),
      ...(line.cover < 1 && fill !== undefined && { strokeOpacity: line.cover * 100 }),
    }),
    ...(clip && !isWholeCut && !isCutBox && { clipPath: { d: pathWithin(clip, box), rule: clip.fillRule } }),
    ...(fill === undefined && line
      ? line.cover * cover < 1 && { opacity: line.cover * cover }
      : cover < 1 && { opacity: cover }),
    ...(blend && { blendMode: blend as CanvasElement['blendMode'] }),
  }
}
