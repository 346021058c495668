import { readPath } from '~/shared/drawing/vectors/paths/pathData'

export const textPathKinds = ['arc-up', 'arc-down', 'circle', 'wave', 'custom'] as const
export type TextPathKind = (typeof textPathKinds)[number]

const line = (x: number, y: number) => `${x},${y}`

/** The curve along which a text runs in a box of this size. The curvature is in percent. */
export function textPathData(
  kind: TextPathKind | undefined,
  width: number,
  height: number,
  customPath?: string,
  curvature = 0,
): string {
  const bend = curvature / 100
  const depth = (height - 20) * (0.5 + 0.5 * bend)
  const middle = { x: width / 2, y: height / 2 }
  if (kind === 'arc-up') {
    const base = height - 10
    return `M ${line(10, base)} Q ${line(middle.x, base - depth)} ${line(width - 10, base)}`
  }
  if (kind === 'arc-down') return `M ${line(10, 30)} Q ${line(middle.x, 30 + depth)} ${line(width - 10, 30)}`
  if (kind === 'circle') {
    const radius = Math.max(10, (Math.min(width, height) / 2 - 10) * (1 + 0.5 * bend))
    const top = middle.y - radius
    return `M ${line(middle.x, top)} A ${line(radius, radius)} 0 1 1 ${line(middle.x - 0.001, top)}`
  }
  if (kind === 'wave') {
    const [step, high] = [(width - 20) / 3, height * 0.25 * (1 + bend)]
    const parts = [0, 1, 2].map((part) => {
      const [from, way] = [10 + part * step, part % 2 === 0 ? -high : high]
      const first = line(from + step / 4, middle.y + way)
      const second = line(from + (3 * step) / 4, middle.y - way)
      return `C ${first} ${second} ${line(from + step, middle.y)}`
    })
    return `M ${line(10, middle.y)} ${parts.join(' ')}`
  }
  if (kind === 'custom') return customPath || `M ${line(0, middle.y)} L ${line(width, middle.y)}`
  return ''
}

type Place = [x: number, y: number]

/** Longer than any text. */
const farAway = 20_000

/** Straight on from the first of some places, away from the others. */
function beyond([end = [0, 0], ...others]: Place[]): string {
  const away = (place: Place) => Math.hypot(end[0] - place[0], end[1] - place[1])
  const from = others.find((place) => away(place) > 0.01) ?? [end[0] - 1, end[1]]
  const [x, y] = [end[0] - from[0], end[1] - from[1]].map((way) => (way / away(from)) * farAway) as Place
  return line(end[0] + x, end[1] + y)
}

/**
 * A curve that goes on straight where its words leave it if it is too short for them: at the side to which they run, or at both.
 * Without that they would not be drawn.
 */
export function withRoomBeyond(curve: string, textAlign?: string): string {
  const places = readPath(curve).flatMap(({ letter, numbers }): Place[] => {
    const [x = 0, y = 0] = numbers.slice(-2)
    // A circle begins and ends at its top, where it runs to the right.
    if (letter === 'A')
      return [
        [x + 1, y],
        [x - 1, y],
        [x, y],
      ]
    return numbers.flatMap((value, at): Place[] => (at % 2 ? [[numbers[at - 1] ?? 0, value]] : []))
  })
  const [first] = places
  if (!first || places.length < 2) return curve
  const isClosed = /z\s*$/i.test(curve)
  // What is closed would lead back to where the words come from now.
  const open = isClosed ? curve.replace(/z\s*$/i, `L ${line(...first)}`) : curve
  const before = textAlign === 'right' || textAlign === 'center' ? `M ${beyond(places)} ` : ''
  const after = textAlign === 'right' ? '' : ` L ${beyond([...(isClosed ? [first] : []), ...places.toReversed()])}`
  return `${before}${before ? open.replace(/^\s*M/i, 'L') : open}${after}`
}
