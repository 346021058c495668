/*
 * Cuts two areas against each other, and outlines drawn lines, by letting Clipper work on polygons
 * of whole numbers. Curves are flattened to chords first, and one index shared by the whole
 * operation notes which chords touch which point. Clipping adds its crossings to that index, so
 * the edges of the resulting rings lead back to their curves and neighbouring chords become one
 * curve again. The order matters: flatten, clip, then draw. Outlines of lines get an empty index
 * and consist of straight edges.
 */
import { Clipper, Clipper64, ClipType, EndType, FillRule, JoinType, type Path64, type Point64 } from 'clipper2-ts'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { type Cubic, cubicAt, flattenCubic, pieceOfCubic } from './curves'
import { type CurvedCommand, type PathData, toCurves } from './pathCommands'
import { splitSubpaths } from './winding'

export type BooleanOperation = 'union' | 'intersect' | 'subtract' | 'exclude'
export type BooleanResult = { success: true; path: PathData } | { success: false; path: null; error: string }

const clipTypes: Record<BooleanOperation, ClipType> = {
  union: ClipType.Union,
  intersect: ClipType.Intersection,
  subtract: ClipType.Difference,
  exclude: ClipType.Xor,
}

/** Areas are cut in whole numbers, a thousand to a unit. */
const scale = 1000
const mostSteps = 40

/** Enough for a curve of that length to be as good as round. */
function stepsOf([from, first, second, to]: Cubic): number {
  const length = [first, second, to].reduce(
    ({ sum, last }, point) => ({ sum: sum + Math.hypot(point.x - last.x, point.y - last.y), last: point }),
    { sum: 0, last: from },
  ).sum
  // The length is that of the control polygon, never shorter than the curve. A length of 100 gives
  // 30 steps, 400 would give 60 and is held at 40, and even a curve without length gets 2.
  return Math.max(2, Math.min(mostSteps, Math.ceil(3 * Math.sqrt(length))))
}

/** One of the straight pieces as which a curve is cut, and the shares of the curve between which it lies. */
type Chord = { cubic: Cubic; from: Point64; to: Point64; start: number; end: number }

/** One number for a place, as thousands are looked up. */
const keyOf = ({ x, y }: Point64) => x * 2 ** 26 + y
const toWhole = ({ x, y }: Point): Point64 => ({ x: Math.round(x * scale), y: Math.round(y * scale) })
const toUnits = ({ x, y }: Point64): Point => ({ x: x / scale, y: y / scale })

/** Knows of which curves the corners of cut areas come, so that what is left of a curve is one again. */
function createCurveIndex() {
  const chords = new Map<number, Chord[]>()
  const add = (point: Point64, chord: Chord) => {
    // Keys are distinct only while y stays within 2 ** 25 either way, about 33,554 units. Beyond
    // that, two places can share a key, as (0, 2 ** 26) and (1, 0) do.
    const key = keyOf(point)
    const known = chords.get(key)
    if (known) known.push(chord)
    else chords.set(key, [chord])
  }
  // An edge belongs to a chord when both of its ends are listed under that same chord. Chords are
  // compared as objects, so straight edges, which nobody registers, give undefined.
  const between = (from: Point64, to: Point64): Chord | undefined => {
    const others = chords.get(keyOf(to))
    return others && chords.get(keyOf(from))?.find((chord) => others.includes(chord))
  }
  return {
    between,
    addCurve(cubic: Cubic, points: Point64[]) {
      const count = points.length - 1
      // The first point has none before it and is skipped, so n + 1 points give n chords. With 4
      // steps, the second chord covers the shares 0.25 to 0.5.
      for (const [index, to] of points.entries()) {
        const from = points[index - 1]
        if (!from) continue
        const chord = { cubic, from, to, start: (index - 1) / count, end: index / count }
        add(from, chord)
        add(to, chord)
      }
    },
    /** Where two edges cross lies on both. */
    addCrossing(point: Point64, ...edges: [Point64, Point64][]) {
      // Once the crossing is listed under the chord, the shortened edge from a chord's end to the
      // crossing is still found by `between`. Straight edges have no chord and add nothing.
      for (const [from, to] of edges) {
        const chord = between(from, to)
        if (chord) add(point, chord)
      }
    },
  }
}

type CurveIndex = ReturnType<typeof createCurveIndex>

/**
 * Flattens each part to a ring and registers its curves on the way, so this has to run before
 * `clip`.
 */
function areasOf({ commands }: PathData, curves: CurveIndex): Path64[] {
  return splitSubpaths(toCurves(commands)).flatMap((part) => {
    const ring: Path64 = []
    let at: Point = { x: 0, y: 0 }
    for (const command of part) {
      if (command.type === 'Z') continue
      const to = { x: command.x, y: command.y }
      if (command.type === 'C') {
        const cubic: Cubic = [at, { x: command.x1, y: command.y1 }, { x: command.x2, y: command.y2 }, to]
        const points = flattenCubic(cubic, stepsOf(cubic)).map(toWhole)
        // The rounded start goes in as well, although the ring already holds it from the command
        // before. Without it the first chord of the curve would be missing from the index.
        curves.addCurve(cubic, [toWhole(at), ...points])
        ring.push(...points)
      } else ring.push(toWhole(to))
      at = to
    }
    // Fewer than three points enclose nothing.
    return ring.length > 2 ? [ring] : []
  })
}

function clip(type: ClipType, areas: Path64[], others: Path64[], rule: FillRule, curves: CurveIndex): Path64[] {
  const clipper = new Clipper64()
  // Clipper calls this for each crossing it makes while `execute` runs, so it has to be set before
  // that.
  clipper.zCallback = (bottom, top, otherBottom, otherTop, point) =>
    curves.addCrossing(point, [bottom, top], [otherBottom, otherTop])
  clipper.addSubject(areas)
  clipper.addClip(others)
  const solution: Path64[] = []
  clipper.execute(type, rule, solution)
  return solution
}

/**
 * Measures how far along its chord a point lies. Halfway along a chord from 0.25 to 0.5 gives
 * 0.375. The `|| 1` avoids dividing by zero where rounding has made both ends one point.
 */
const shareAt = ({ from, to, start, end }: Chord, { x, y }: Point64) =>
  start + (end - start) * (Math.hypot(x - from.x, y - from.y) / (Math.hypot(to.x - from.x, to.y - from.y) || 1))

/** A piece of a curve between two points that lie on it, but for what was rounded. */
function curveBetween(cubic: Cubic, [start, end]: [number, number], from: Point, to: Point): CurvedCommand {
  const [, first, second] = pieceOfCubic(cubic, start, end)
  const [begins, ends] = [cubicAt(cubic, start), cubicAt(cubic, end)]
  // The ends were rounded to a thousandth, so each control point moves by as much as its end did.
  // If the curve begins at 10.0004 and the ring at 10, the first one shifts by -0.0004 and the
  // direction at the end is kept.
  return {
    type: 'C',
    x1: first.x + from.x - begins.x,
    y1: first.y + from.y - begins.y,
    x2: second.x + to.x - ends.x,
    y2: second.y + to.y - ends.y,
    ...to,
  }
}

/**
 * Without a cubic it is a straight edge and both shares are 0. A start larger than the end means
 * that the ring follows the curve backwards.
 */
type Run = { from: Point64; to: Point64; cubic?: Cubic; start: number; end: number }

/** The edges of an area, those on one curve as one. */
function runsOf(ring: Path64, curves: CurveIndex): Run[] {
  const runs: Run[] = []
  for (const [index, from] of ring.entries()) {
    const to = ring[(index + 1) % ring.length] ?? from
    const chord = curves.between(from, to)
    const [start, end] = chord ? [shareAt(chord, from), shareAt(chord, to)] : [0, 0]
    const last = runs.at(-1)
    // The shares have to meet too, not just the curve: where a curve crosses itself, one place has
    // two shares, and joining those would draw the loop between them.
    if (chord && last?.cubic === chord.cubic && Math.abs(last.end - start) < 1e-6) {
      last.to = to
      last.end = end
    } else runs.push({ from, to, cubic: chord?.cubic, start, end })
  }
  const [first, last] = [runs[0], runs.at(-1)]
  // A ring may begin in the middle of a curve. If the first run covers 0.5 to 1 and the last one 0
  // to 0.5, they become a single run from 0 to 1. A lone run must not be joined to itself.
  if (!first?.cubic || !last || first === last || last.cubic !== first.cubic || Math.abs(last.end - first.start) > 1e-6)
    return runs
  return [{ ...first, from: last.from, start: last.start }, ...runs.slice(1, -1)]
}

function drawnArea(ring: Path64, curves: CurveIndex): CurvedCommand[] {
  const runs = runsOf(ring, curves)
  const [first] = runs
  if (!first) return []
  const steps = runs.map(({ from, to, cubic, start, end }): CurvedCommand => {
    return cubic ? curveBetween(cubic, [start, end], toUnits(from), toUnits(to)) : { type: 'L', ...toUnits(to) }
  })
  // The last straight line runs back to the start by itself.
  const drawn = runs.at(-1)?.cubic ? steps : steps.slice(0, -1)
  return [{ type: 'M', ...toUnits(first.from) }, ...drawn, { type: 'Z' }]
}

const ruleOf = ({ fillRule }: PathData) => (fillRule === 'evenodd' ? FillRule.EvenOdd : FillRule.NonZero)

/** Joins two areas into one path, whose curves stay curves. */
export function booleanPathOperation(first: PathData, second: PathData, operation: BooleanOperation): BooleanResult {
  try {
    const curves = createCurveIndex()
    // Both paths fill the same index, since a ring of the result can take edges from either.
    let [areas, others] = [areasOf(first, curves), areasOf(second, curves)]
    if (!areas.length || !others.length) return { success: false, path: null, error: 'Invalid path data' }
    let rule = ruleOf(first)
    // Clipper takes one fill rule for both sides. Where they differ, each side is first resolved
    // under its own rule; the rings that come out have holes wound the other way, so nonzero then
    // fits both.
    if (rule !== ruleOf(second)) {
      areas = clip(ClipType.Union, areas, [], rule, curves)
      others = clip(ClipType.Union, others, [], ruleOf(second), curves)
      rule = FillRule.NonZero
    }
    const rings = clip(clipTypes[operation], areas, others, rule, curves)
    const commands = rings.flatMap((ring) => drawnArea(ring, curves))
    // No rings is a success as well: intersecting two areas that lie apart gives an empty path.
    return { success: true, path: { commands, fillRule: rings.length ? 'nonzero' : first.fillRule } }
  } catch (error) {
    const message = error instanceof Error && error.message
    return { success: false, path: null, error: message || 'Boolean operation failed' }
  }
}

export type LineLook = {
  width: number
  cap?: 'butt' | 'round' | 'square'
  join?: 'miter' | 'round' | 'bevel'
}

const ends = { butt: EndType.Butt, round: EndType.Round, square: EndType.Square }
const joins = { miter: JoinType.Miter, round: JoinType.Round, bevel: JoinType.Bevel }

/** In units: a drawn line may be that far from its outline. */
const tolerance = 0.05

/** The area that a line covers. */
export function outlineOfLine({ commands }: PathData, { width, cap = 'butt', join = 'miter' }: LineLook): PathData {
  const areas = splitSubpaths(toCurves(commands)).flatMap((part) => {
    const line: Path64 = []
    let at: Point = { x: 0, y: 0 }
    for (const command of part) {
      if (command.type === 'Z') continue
      const to = { x: command.x, y: command.y }
      if (command.type === 'C') {
        const cubic: Cubic = [at, { x: command.x1, y: command.y1 }, { x: command.x2, y: command.y2 }, to]
        line.push(...flattenCubic(cubic, stepsOf(cubic)).map(toWhole))
      } else line.push(toWhole(to))
      at = to
    }
    // A closed line has no ends, so the cap counts for open ones alone.
    const end = part.at(-1)?.type === 'Z' ? EndType.Joined : ends[cap]
    // A stroke drawn by hand has more points than its outline needs.
    const plain = Clipper.ramerDouglasPeucker(line, tolerance * scale)
    // Clipper wants the distance to either side, hence half of the width: a width of 3 becomes
    // 1500.
    return Clipper.inflatePaths([plain], (width / 2) * scale, joins[join], end, 4, tolerance * scale)
  })
  const joined = Clipper.simplifyPaths(Clipper.union(areas, FillRule.NonZero), tolerance * scale)
  // With nothing in the index every edge counts as straight, so round caps and joins stay
  // polygons.
  return { commands: joined.flatMap((ring) => drawnArea(ring, createCurveIndex())), fillRule: 'nonzero' }
}
