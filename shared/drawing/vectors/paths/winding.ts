import type { Point } from '~/shared/drawing/vectors/geometry'
import { flattenCommand } from './flattenPath'
import type { PathCommand } from './pathCommands'

const steps = 8

export function signedArea(points: Point[]): number {
  if (points.length < 3) return 0
  return (
    points.reduce((sum, { x, y }, index) => {
      const next = points[(index + 1) % points.length] ?? { x, y }
      return sum + x * next.y - next.x * y
    }, 0) / 2
  )
}

/** How large the area of one part of a path is; its sign says which way round it is drawn. */
export function computeSubpathSignedArea(commands: PathCommand[]): number {
  let at: Point = { x: 0, y: 0 }
  return signedArea(
    commands.flatMap((command) => {
      const points = flattenCommand(at, command, steps)
      at = points.at(-1) ?? at
      return points
    }),
  )
}

/** The same part of a path, drawn from its end to its start. */
export function reverseSubpath(commands: PathCommand[]): PathCommand[] {
  const points = commands.flatMap((command) => (command.type === 'Z' ? [] : { x: command.x, y: command.y }))
  const drawn = commands.filter((command) => command.type !== 'Z')
  const last = points.at(-1)
  if (drawn[0]?.type !== 'M' || drawn.length < 2 || !last) return commands
  const steps = drawn
    .map((command, index): PathCommand => {
      const start = points[index - 1] ?? last
      if (command.type === 'C') {
        const { x1, y1, x2, y2 } = command
        return { type: 'C', x1: x2, y1: y2, x2: x1, y2: y1, ...start }
      }
      if (command.type === 'A') return { ...command, sweep: !command.sweep, ...start }
      return command.type === 'Q' ? { ...command, ...start } : { type: 'L', ...start }
    })
    .slice(1)
    .toReversed()
  return [{ type: 'M', ...last }, ...steps, ...(drawn.length < commands.length ? [{ type: 'Z' } as const] : [])]
}

export function splitSubpaths(commands: PathCommand[]): PathCommand[][] {
  const parts: PathCommand[][] = []
  for (const command of commands) {
    const part = parts.at(-1)
    if (command.type === 'M' || !part) parts.push([command])
    else part.push(command)
  }
  return parts
}

/** Draws all further parts of a path the other way round than its first one, so that they are holes in it. */
export function normalizeCompoundPathWinding(commands: PathCommand[]): PathCommand[] {
  const [first, ...others] = splitSubpaths(commands)
  if (!first || !others.length) return commands
  const isPositive = computeSubpathSignedArea(first) > 0
  return [
    ...first,
    ...others.flatMap((part) => (computeSubpathSignedArea(part) > 0 === isPositive ? reverseSubpath(part) : part)),
  ]
}
