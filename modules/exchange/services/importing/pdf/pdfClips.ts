/*
 * Works out what is left to see when clips of a page overlap. One result is a single path, the
 * other a list of the clips that still cut something; both start by asking whether one path lies
 * in the other. Paths are judged by their points, with the control points of curves counted among
 * them.
 */
import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import { boxAround } from '~/shared/drawing/vectors/paths/pathBoxes'
import { isWithin } from '~/shared/drawing/vectors/paths/isWithin'
import type { PathCommand, PathData } from '~/shared/drawing/vectors/paths/pathCommands'

const pointsOf = (commands: PathCommand[]): Point[] =>
  commands.flatMap((command) => {
    if (command.type === 'Z') return []
    const end = { x: command.x, y: command.y }
    return command.type === 'C' ? [{ x: command.x1, y: command.y1 }, { x: command.x2, y: command.y2 }, end] : [end]
  })

export const boxOfPath = ({ commands }: PathData): Box | undefined => boxAround(pointsOf(commands))

/**
 * Edges may be off by 0.01 and still count as level or upright; a path with a curve does not pass.
 */
const isUpright = ({ commands }: PathData) =>
  commands.length <= 6 &&
  commands.every((command, at) => {
    const before = commands[at - 1]
    if (command.type === 'M' || command.type === 'Z') return true
    if (command.type !== 'L' || !before || before.type === 'Z') return false
    return Math.abs(command.x - before.x) < 0.01 || Math.abs(command.y - before.y) < 0.01
  })

export const boxAsPath = ({ x, y, width, height }: Box): PathData => ({
  commands: [
    { type: 'M', x, y },
    { type: 'L', x: x + width, y },
    { type: 'L', x: x + width, y: y + height },
    { type: 'L', x, y: y + height },
    { type: 'Z' },
  ],
  fillRule: 'nonzero',
})

/** Whether a path lies within one without hollows. */
export function liesIn(inner: PathData, outer: PathData): boolean {
  const loop = pointsOf(outer.commands)
  // The fallback to 1 avoids dividing by zero for a path without points.
  const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / (values.length || 1)
  // Points move 1% towards this middle before the test: with a middle of 50, 100 is tested as
  // 99.5.
  const [middleX, middleY] = [mean(loop.map(({ x }) => x)), mean(loop.map(({ y }) => y))]
  // Points on its edge are within, too.
  return pointsOf(inner.commands).every(({ x, y }) =>
    isWithin(loop, { x: x + (middleX - x) * 0.01, y: y + (middleY - y) * 0.01 }),
  )
}

/**
 * From 0 to 100 and from 60 to 160 share x 60 and width 40; boxes that lie apart get a width or
 * height of 0.
 */
export function commonPart(one: Box, other: Box): Box {
  const [x, y] = [Math.max(one.x, other.x), Math.max(one.y, other.y)]
  return {
    x,
    y,
    width: Math.max(0, Math.min(one.x + one.width, other.x + other.width) - x),
    height: Math.max(0, Math.min(one.y + one.height, other.y + other.height) - y),
  }
}

/** All that cuts something: the newer clip narrows those before it. */
export function narrowed(before: PathData[], next: PathData): PathData[] {
  // Older clips that hold the new one whole no longer cut anything. The given list stays
  // unchanged, since saved states may share it.
  const rest = before.filter((one) => !liesIn(next, one))
  return rest.some((one) => liesIn(one, next)) ? rest : [...rest, next]
}

/** What lies in both; of two that only meet the newer one. */
export function cutTogether(before: PathData | undefined, next: PathData): PathData {
  if (!before || liesIn(next, before)) return next
  if (liesIn(before, next)) return before
  // No exact cut is made here: the path that is not a plain box wins, and of two such the newer.
  // The list from narrowed still keeps both.
  if (!isUpright(before) || !isUpright(next)) return isUpright(next) ? before : next
  const [one, other] = [boxOfPath(before), boxOfPath(next)]
  return one && other ? boxAsPath(commonPart(one, other)) : next
}
