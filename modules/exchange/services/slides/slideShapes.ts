/*
 * Turns the geometry of a shape into the fields by which the drawing shows an outline. A path
 * written in the file comes first, then the preset's name decides between circle, line, polygon,
 * named shape and rectangle. Custom paths and polygons keep their own coordinates and bring a view
 * box for them. Lines are computed in the box's real size instead, so that their heads keep their
 * proportions however flat the box is.
 */
import { roundedRoutePath, straightPath } from '~/shared/drawing/elements/connector/connectorPaths'
import type { NewElement, Point } from '~/shared/drawing/page/element'
import { childAt, childrenOf, numberOf } from './officePackage'

type Size = { width: number; height: number }

/** Corners in percent of the box. */
const polygons: Record<string, string> = {
  rtTriangle: '0 0,100 100,0 100',
  parallelogram: '25 0,100 0,75 100,0 100',
  trapezoid: '25 0,75 0,100 100,0 100',
  homePlate: '0 0,75 0,100 50,75 100,0 100',
  chevron: '0 0,75 0,100 50,75 100,0 100,25 50',
  rightArrow: '0 25,65 25,65 0,100 50,65 100,65 75,0 75',
  leftArrow: '100 25,35 25,35 0,0 50,35 100,35 75,100 75',
  upArrow: '25 100,25 35,0 35,50 0,100 35,75 35,75 100',
  downArrow: '25 0,25 65,0 65,50 100,100 65,75 65,75 0',
  mathPlus: '38 0,62 0,62 38,100 38,100 62,62 62,62 100,38 100,38 62,0 62,0 38,38 38',
  plus: '25 0,75 0,75 25,100 25,100 75,75 75,75 100,25 100,25 75,0 75,0 25,25 25',
  octagon: '29 0,71 0,100 29,100 71,71 100,29 100,0 71,0 29',
}
const shapes: Record<string, string> = {
  triangle: 'triangle',
  diamond: 'diamond',
  flowChartDecision: 'diamond',
  pentagon: 'pentagon',
  hexagon: 'hexagon',
  star5: 'star',
  heart: 'heart',
}

const round = (value: number) => Math.round(value * 100) / 100

/** An arc begins where the path has come to: its middle follows from that. */
function arc(command: Element, from: { x: number; y: number }) {
  // The start lies at the angle begin on the ellipse, so taking that offset off and adding the one
  // at end gives the target without computing the middle. From 100 50 with both radii 50, start 0
  // and a sweep of 90 degrees, the arc ends at 50 100.
  const [across = 0, down = 0, start = 0, sweep = 0] = ['wR', 'hR', 'stAng', 'swAng'].map((name) =>
    numberOf(command, name),
  )
  // Angles are written in 60,000ths of a degree.
  const angle = (value: number) => (value / 60_000 / 180) * Math.PI
  const [begin, end] = [angle(start), angle(start + sweep)]
  const to = {
    x: from.x + across * (Math.cos(end) - Math.cos(begin)),
    y: from.y + down * (Math.sin(end) - Math.sin(begin)),
  }
  // The first flag picks the longer way round, beyond half a turn; the second is 1 for a positive
  // sweep, which runs clockwise because y grows downwards.
  const flags = `${Math.abs(sweep) > 180 * 60_000 ? 1 : 0} ${sweep > 0 ? 1 : 0}`
  return { to, data: `A${across} ${down} 0 ${flags} ${round(to.x)} ${round(to.y)}` }
}

const letters: Record<string, string> = { moveTo: 'M', lnTo: 'L', cubicBezTo: 'C', quadBezTo: 'Q' }

function pathData(path: Element): string {
  // Has to be carried from command to command, because an arcTo does not say where it starts.
  let at = { x: 0, y: 0 }
  return Array.from(path.children, (command) => {
    if (command.localName === 'close') return 'Z'
    if (command.localName === 'arcTo') {
      const { to, data } = arc(command, at)
      at = to
      return data
    }
    const points = childrenOf(command, 'pt').map((point) => ({
      x: numberOf(point, 'x') ?? 0,
      y: numberOf(point, 'y') ?? 0,
    }))
    // The last point of a curve is its end; those before it only bend it.
    at = points.at(-1) ?? at
    return (letters[command.localName] ?? '') + points.map(({ x, y }) => `${x} ${y}`).join(' ')
  }).join('')
}

/** The corners at which a line turns, in shares of its box. */
function cornersOf(name: string, preset: Element | undefined): [number, number][] {
  // The adjustments are read by position, not by name. One that is missing or has no plain "val"
  // formula counts as 50000, half of the box.
  const guides = childrenOf(childAt(preset, 'avLst'), 'gd')
  const shareAt = (at: number) =>
    Number(/val (-?\d+)/.exec(guides[at]?.getAttribute('fmla') ?? '')?.[1] ?? 50_000) / 100_000
  const [first, second, third] = [shareAt(0), shareAt(1), shareAt(2)]
  const corners: Record<string, [number, number][] | undefined> = {
    2: [[1, 0]],
    3: [
      [first, 0],
      [first, 1],
    ],
    4: [
      [first, 0],
      [first, second],
      [1, second],
    ],
    5: [
      [first, 0],
      [first, second],
      [third, second],
      [third, 1],
    ],
  }
  // The digit counts the straight pieces, so there is one corner fewer. With a first share of 0.5,
  // bentConnector3 in a box of 400 by 300 turns at 200 0 and 200 300. A name without a digit has
  // no corners and stays straight.
  return corners[/^(?:bent|curved)Connector(\d)/.exec(name)?.[1] ?? ''] ?? []
}

/** What stands at the end of a line that comes from another point, drawn with the line itself. */
function headPath(kind: string | null | undefined, end: Point, from: Point, strokeWidth: number): string {
  // Without length there is no direction, and the division below would give NaN.
  const length = Math.hypot(end.x - from.x, end.y - from.y)
  if (!kind || kind === 'none' || length === 0) return ''
  // Lines thinner than 2.5 pixels get the head of one that wide, 8.75 pixels, so that it stays
  // visible.
  const size = 3.5 * Math.max(strokeWidth, 2.5)
  // A vector along the line, as long as the head. The helper below goes ahead along it and aside
  // at a right angle to it, both in sizes of the head.
  const [across, down] = [((end.x - from.x) / length) * size, ((end.y - from.y) / length) * size]
  const at = (ahead: number, aside: number) =>
    `${round(end.x + across * ahead - down * aside)} ${round(end.y + down * ahead + across * aside)}`
  if (kind === 'diamond') return `M${at(-0.5, 0)}L${at(0, 0.5)}L${at(0.5, 0)}L${at(0, -0.5)}Z`
  // Two halves are needed, because an SVG arc that ends where it starts draws nothing.
  const half = `A${round(size / 2)} ${round(size / 2)} 0 1 1 `
  if (kind === 'oval') return `M${at(-0.5, 0)}${half}${at(0.5, 0)}${half}${at(-0.5, 0)}Z`
  return `M${at(-1, 0.5)}L${at(0, 0)}L${at(-1, -0.5)}`
}

/** A line from corner to corner of its box, perhaps around others, with its heads. */
function linePath(properties: Element | undefined, name: string, { width, height }: Size): string {
  const corners = cornersOf(name, childAt(properties, 'prstGeom'))
  const points = [[0, 0], ...corners, [1, 1]].map(([x = 0, y = 0]) => ({ x: round(x * width), y: round(y * height) }))
  const line = childAt(properties, 'ln')
  // A pixel has 9525 units; a line that names no width is one pixel wide.
  const strokeWidth = (numberOf(line, 'w') ?? 9525) / 9525
  // The neighbouring point gives the direction, so after a corner the head follows the last piece
  // and not the diagonal of the box.
  const headAt = (end: string, [tip, next]: Point[]) =>
    tip && next ? headPath(childAt(line, end)?.getAttribute('type'), tip, next, strokeWidth) : ''
  const way = name.startsWith('curved') ? roundedRoutePath(points, Math.max(width, height)) : straightPath(points)
  return way + headAt('headEnd', points) + headAt('tailEnd', points.toReversed())
}

/** What draws the outline of a shape in a box of that size. */
export function readOutline(
  properties: Element | undefined,
  { width, height }: Size,
): Pick<NewElement, 'type'> & Partial<NewElement> {
  const path = childAt(properties, 'custGeom', 'pathLst', 'path')
  if (path) {
    // A size of 0 falls back to the box as well, hence || and not ??.
    const box = [numberOf(path, 'w') || width, numberOf(path, 'h') || height]
    return { type: 'svg-path', svgPathData: pathData(path), svgViewBox: `0 0 ${box.join(' ')}` }
  }
  const preset = childAt(properties, 'prstGeom')
  const name = preset?.getAttribute('prst') ?? 'rect'
  if (name === 'ellipse') return { type: 'circle' }
  if (/^(line|straightConnector|bentConnector|curvedConnector)/.test(name)) {
    return { type: 'svg-path', svgPathData: linePath(properties, name, { width, height }) }
  }
  const polygon = polygons[name]
  if (polygon) {
    // Turns '0 0,100 100,0 100' into 'M0 0L100 100L0 100Z'.
    const data = `M${polygon.replaceAll(',', 'L')}Z`
    return { type: 'svg-path', svgPathData: data, svgViewBox: '0 0 100 100' }
  }
  if (shapes[name]) return { type: 'svg-path', shape: shapes[name] }
  if (!name.startsWith('round')) return { type: 'rectangle' }
  // The radius is a share of the shorter side: a box of 200 by 100 without an adjustment gets
  // 16.67.
  const share = /val (\d+)/.exec(childAt(preset, 'avLst', 'gd')?.getAttribute('fmla') ?? '')?.[1]
  return { type: 'rectangle', borderRadius: round(Math.min(width, height) * (Number(share ?? 16_667) / 100_000)) }
}
