/*
 * Defines the commands of a path and converts between them and path data. Parsing follows the pen
 * through the text and resolves relative and shortened commands, so that the other functions meet
 * absolute numbers alone. From there commands can be written back as text, reduced to lines and
 * cubic curves, or moved and scaled. Functions here return new commands or hand back the ones they
 * got; they don't change them.
 */
import { applyMatrix, identity, type Matrix, type Point } from '~/shared/drawing/vectors/geometry'
import { arcToCurves } from './arcs'
import { readPath } from './pathData'

export type MoveCommand = { type: 'M' | 'L'; x: number; y: number }
export type CurveCommand = { type: 'C'; x1: number; y1: number; x2: number; y2: number; x: number; y: number }
export type QuadraticCommand = { type: 'Q'; x1: number; y1: number; x: number; y: number }
export type ArcCommand = {
  type: 'A'
  rx: number
  ry: number
  /** Degrees. */
  rotation: number
  largeArc: boolean
  sweep: boolean
  x: number
  y: number
}

/** One step of a path, in absolute numbers. */
export type PathCommand = MoveCommand | CurveCommand | QuadraticCommand | ArcCommand | { type: 'Z' }

export type PathData = { commands: PathCommand[]; fillRule: 'nonzero' | 'evenodd' }

/**
 * The point as far beyond `through` as it lay before it: (2, 3) through (5, 5) gives (8, 7).
 */
const mirrored = ({ x, y }: Point, through: Point): Point => ({ x: 2 * through.x - x, y: 2 * through.y - y })

/** Path data with every command written out in absolute numbers, a smooth curve with both of its control points. */
export function parsePathData(data: string): PathCommand[] {
  // The pen is carried from one command to the next, so the callback has to run in order.
  let at: Point = { x: 0, y: 0 }
  let start = at
  let control: Point | undefined
  let last = ''
  return readPath(data).map(({ letter, numbers }, index): PathCommand => {
    const kind = letter.toUpperCase()
    // Lower-case letters count from the pen, capitals from the origin. The first command counts
    // from the origin either way.
    const base = letter === kind || index === 0 ? { x: 0, y: 0 } : at
    const point = (place: number): Point => ({
      x: base.x + (numbers[place] ?? 0),
      y: base.y + (numbers[place + 1] ?? 0),
    })
    // Kept before they are overwritten below: smooth curves need the old position and the letter
    // before.
    const from = at
    const before = last
    last = kind
    if (kind === 'Z') {
      // Closing takes the pen back to where the part began, and a relative command after it counts
      // from there.
      at = start
      return { type: 'Z' }
    }
    if (kind === 'H') at = { x: base.x + (numbers[0] ?? 0), y: from.y }
    else if (kind === 'V') at = { x: from.x, y: (letter === 'V' ? 0 : from.y) + (numbers[0] ?? 0) }
    else at = point(numbers.length - 2)
    if (kind === 'M') start = at
    if (kind === 'C' || kind === 'S') {
      // A smooth curve mirrors the last control point only when it follows another cubic. After
      // anything else the old control point is stale, and the curve starts from its own beginning.
      const first = kind === 'C' ? point(0) : 'CS'.includes(before) && control ? mirrored(control, from) : from
      control = point(kind === 'C' ? 2 : 0)
      return { type: 'C', x1: first.x, y1: first.y, x2: control.x, y2: control.y, ...at }
    }
    if (kind === 'Q' || kind === 'T') {
      // The mirrored point is stored again, so a row of T commands keeps mirroring the one before.
      control = kind === 'Q' ? point(0) : 'QT'.includes(before) && control ? mirrored(control, from) : from
      return { type: 'Q', x1: control.x, y1: control.y, ...at }
    }
    if (kind === 'A') {
      const [rx = 0, ry = 0, rotation = 0, large, sweep] = numbers
      return { type: 'A', rx, ry, rotation, largeArc: !!large, sweep: !!sweep, ...at }
    }
    // H and V end up here as full lines, since both coordinates are known by now.
    return { type: kind === 'M' ? 'M' : 'L', ...at }
  })
}

/** The numbers of a command in the order in which path data has them, each point by itself. */
function numbersOf(command: PathCommand): number[][] {
  switch (command.type) {
    case 'Z':
      return []
    case 'C':
      return [
        [command.x1, command.y1],
        [command.x2, command.y2],
        [command.x, command.y],
      ]
    case 'Q':
      return [
        [command.x1, command.y1],
        [command.x, command.y],
      ]
    case 'A':
      return [
        [command.rx, command.ry],
        [command.rotation],
        [command.largeArc ? 1 : 0, command.sweep ? 1 : 0],
        [command.x, command.y],
      ]
    default:
      return [[command.x, command.y]]
  }
}

/**
 * Separates everything by spaces, as in "M 0 0 L 10 5". `write` is called by `map` and so receives
 * an index as its second argument.
 */
export const commandsToPathString = (commands: PathCommand[] = [], write: (value: number) => string = String): string =>
  commands.map((command) => [command.type, ...numbersOf(command).flat().map(write)].join(' ')).join(' ')

/**
 * Commas stand within a pair and spaces between pairs, so an arc reads "A5,5 0 1,0 20,0".
 */
export const commandsToCompactPathString = (commands: PathCommand[] = []): string =>
  commands
    .map(
      (command) =>
        command.type +
        numbersOf(command)
          .map((pair) => pair.join(','))
          .join(' '),
    )
    .join(' ')

export type CurvedCommand = MoveCommand | CurveCommand | { type: 'Z' }

function asCurves(from: Point, command: Exclude<PathCommand, { type: 'Z' }>): CurvedCommand[] {
  if (command.type === 'A') return arcToCurves(from, command)
  if (command.type !== 'Q') return [command]
  const { x1, y1, x, y } = command
  // Two thirds of the way from each end to the single control point gives exactly the same curve
  // as a cubic. With x at 0, 30 and 60, the new control points are at 20 and 40.
  const toThird = (end: Point) => ({ x: end.x + ((x1 - end.x) * 2) / 3, y: end.y + ((y1 - end.y) * 2) / 3 })
  const [first, second] = [toThird(from), toThird({ x, y })]
  return [{ type: 'C', x1: first.x, y1: first.y, x2: second.x, y2: second.y, x, y }]
}

/** A path of lines and curves alone, in which each part begins with a move. All else runs the same way as a curve. */
export function toCurves(commands: PathCommand[]): CurvedCommand[] {
  let at: Point = { x: 0, y: 0 }
  let start: Point = at
  let isOpen = false
  return commands.flatMap((command): CurvedCommand[] => {
    const from = at
    // True at the very start and after a Z, when something other than a move follows.
    const begins = !isOpen && command.type !== 'M'
    isOpen = command.type !== 'Z'
    if (command.type === 'Z') {
      at = start
      // A Z with nothing open before it is dropped, so no part consists of a Z alone.
      return begins ? [] : [command]
    }
    at = { x: command.x, y: command.y }
    if (command.type === 'M') start = at
    // The added move stands where the pen was: a line to (5, 5) after closing a part that began at
    // (0, 0) becomes a move to (0, 0) and that line.
    return [...(begins ? [{ type: 'M', ...from } as const] : []), ...asCurves(from, command)]
  })
}

/** The same path elsewhere, turned or stretched. */
export function transformPath(commands: PathCommand[], matrix: Matrix): PathCommand[] {
  // Compares the object, not its numbers. Another matrix with equal values still gives the same
  // shape, but with arcs and quadratics turned into cubics.
  if (matrix === identity) return commands
  // Moving the ends and control points is enough for lines and cubics under such a matrix; the
  // radii of an arc couldn't be mapped point by point.
  return toCurves(commands).map((command) => {
    if (command.type === 'Z') return command
    const end = applyMatrix(matrix, command)
    if (command.type !== 'C') return { ...command, ...end }
    const first = applyMatrix(matrix, { x: command.x1, y: command.y1 })
    const second = applyMatrix(matrix, { x: command.x2, y: command.y2 })
    return { type: 'C', x1: first.x, y1: first.y, x2: second.x, y2: second.y, ...end }
  })
}

/** Scales a command, then moves it. An arc stays an arc. */
export function scalePathCommand(
  command: PathCommand,
  scaleX: number,
  scaleY: number,
  offsetX = 0,
  offsetY = 0,
): PathCommand {
  if (command.type === 'Z') return command
  // The offset is added after scaling and isn't scaled itself: 10 with a scale of 2 and an offset
  // of 5 gives 25.
  const toX = (x: number) => x * scaleX + offsetX
  const toY = (y: number) => y * scaleY + offsetY
  const end = { x: toX(command.x), y: toY(command.y) }
  if (command.type === 'A') return { ...command, rx: command.rx * scaleX, ry: command.ry * scaleY, ...end }
  if (command.type === 'C') {
    const { x1, y1, x2, y2 } = command
    return { ...command, x1: toX(x1), y1: toY(y1), x2: toX(x2), y2: toY(y2), ...end }
  }
  if (command.type === 'Q') return { ...command, x1: toX(command.x1), y1: toY(command.y1), ...end }
  return { ...command, ...end }
}
