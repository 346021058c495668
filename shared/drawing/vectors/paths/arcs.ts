/*
 * Turns an elliptical arc, given by its end points, radii and flags, into points or cubic curves.
 * Both exports first ask ellipseOf for the centre and angles, and fall back to a straight line to
 * the end point if there is no ellipse; at then yields positions on it.
 */
import type { Point } from '~/shared/drawing/vectors/geometry'
import type { ArcCommand, CurveCommand, MoveCommand } from './pathCommands'

/**
 * Angles are in radians and measured before the turn; reach is signed, so start + reach is the
 * end.
 */
type Ellipse = { centre: Point; rx: number; ry: number; turn: number; start: number; reach: number }

const at = ({ centre, rx, ry, turn }: Ellipse, angle: number): Point => {
  const [across, down] = [rx * Math.cos(angle), ry * Math.sin(angle)]
  return {
    x: centre.x + Math.cos(turn) * across - Math.sin(turn) * down,
    y: centre.y + Math.sin(turn) * across + Math.cos(turn) * down,
  }
}

/** The ellipse on which an arc lies, and the angles between which it does; nothing where it is a straight line. */
function ellipseOf(from: Point, { largeArc, sweep, rotation, ...command }: ArcCommand): Ellipse | undefined {
  let [rx, ry] = [Math.abs(command.rx), Math.abs(command.ry)]
  const turn = (rotation * Math.PI) / 180
  const [cosine, sine] = [Math.cos(turn), Math.sin(turn)]
  const half = { x: (from.x - command.x) / 2, y: (from.y - command.y) / 2 }
  // Half the chord, seen along the ellipse's own axes, with the midpoint as origin.
  const x = cosine * half.x + sine * half.y
  const y = cosine * half.y - sine * half.x
  if (!rx || !ry || (!x && !y)) return undefined
  const need = (x * x) / (rx * rx) + (y * y) / (ry * ry)
  // Radii too short to span the chord grow together: a chord of 10 with radii of 3 gives 25 / 9,
  // and both become 5.
  if (need > 1) [rx, ry] = [rx * Math.sqrt(need), ry * Math.sqrt(need)]
  const share = rx * rx * y * y + ry * ry * x * x
  // Clamped because rounding can push it just below zero after scaling. The sign picks one of the
  // two possible centres.
  const root = Math.sqrt(Math.max(0, (rx * rx * ry * ry - share) / share)) * (largeArc === sweep ? -1 : 1)
  const inner = { x: (root * rx * y) / ry, y: (-root * ry * x) / rx }
  const centre = {
    x: cosine * inner.x - sine * inner.y + (from.x + command.x) / 2,
    y: sine * inner.x + cosine * inner.y + (from.y + command.y) / 2,
  }
  const start = Math.atan2((y - inner.y) / ry, (x - inner.x) / rx)
  let reach = Math.atan2((-y - inner.y) / ry, (-x - inner.x) / rx) - start
  // The flag decides the direction: from 170° to -170° the difference is -340°, which a sweep
  // turns into 20°.
  if (!sweep && reach > 0) reach -= 2 * Math.PI
  if (sweep && reach < 0) reach += 2 * Math.PI
  return { centre, rx, ry, turn, start, reach }
}

/** Points on an arc, without the one where it begins. */
export function flattenArc(from: Point, command: ArcCommand, steps: number): Point[] {
  const ellipse = ellipseOf(from, command)
  if (!ellipse) return [{ x: command.x, y: command.y }]
  return Array.from({ length: steps }, (_, step) => at(ellipse, ellipse.start + ((step + 1) / steps) * ellipse.reach))
}

/** An arc as curves, each no longer than a quarter of its ellipse. */
export function arcToCurves(from: Point, command: ArcCommand): (MoveCommand | CurveCommand)[] {
  const ellipse = ellipseOf(from, command)
  if (!ellipse) return [{ type: 'L', x: command.x, y: command.y }]
  const { start, reach, centre, rx, ry, turn } = ellipse
  // The small deduction keeps rounding from adding a curve: a half turn gives 2, while 200° gives
  // 3.
  const count = Math.max(1, Math.ceil(Math.abs(reach) / (Math.PI / 2) - 1e-6))
  const step = reach / count
  // The length of the handles relative to the tangent, about 0.552 for a quarter. It is negative
  // for a negative reach, which turns the handles the right way.
  const pull = (4 / 3) * Math.tan(step / 4)
  // The derivative by angle is the ellipse itself a quarter turn further on, around the origin.
  const tangent = (angle: number): Point =>
    at({ centre: { x: 0, y: 0 }, rx, ry, turn, start, reach }, angle + Math.PI / 2)
  return Array.from({ length: count }, (_, index) => {
    const [first, last] = [start + index * step, start + (index + 1) * step]
    // The outer ends are taken as given, not calculated, so the curves join their neighbours
    // without rounding gaps.
    const begin = index === 0 ? from : at({ ...ellipse, centre }, first)
    const end = index === count - 1 ? { x: command.x, y: command.y } : at(ellipse, last)
    const [leaving, arriving] = [tangent(first), tangent(last)]
    return {
      type: 'C',
      x1: begin.x + leaving.x * pull,
      y1: begin.y + leaving.y * pull,
      x2: end.x - arriving.x * pull,
      y2: end.y - arriving.y * pull,
      ...end,
    }
  })
}
