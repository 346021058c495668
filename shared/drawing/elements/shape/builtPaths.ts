type Point = [number, number]

const joined = ([first = [0, 0], ...others]: Point[]): string =>
  [`M${first.join()}`, ...others.map((point) => `L${point.join()}`), 'Z'].join(' ')

/** A point on an ellipse around the middle of a box, by its share of a turn from the top. */
function onEllipse(turn: number, width: number, height: number, reach = 1): Point {
  const angle = turn * 2 * Math.PI - Math.PI / 2
  const place = (size: number, share: number) => Number((size / 2 + (size / 2) * reach * share).toFixed(6))
  return [place(width, Math.cos(angle)), place(height, Math.sin(angle))]
}

export const buildStarPath = (width: number, height: number, points = 5, innerRatio = 0.4): string =>
  joined(
    Array.from({ length: points * 2 }, (_, at) => onEllipse(at / (points * 2), width, height, at % 2 ? innerRatio : 1)),
  )

export const buildPolygonPath = (width: number, height: number, sides: number): string =>
  joined(Array.from({ length: sides }, (_, at) => onEllipse(at / sides, width, height)))

export const buildDiamondPath = (w: number, h: number): string =>
  joined([
    [w / 2, 0],
    [w, h / 2],
    [w / 2, h],
    [0, h / 2],
  ])

/** A block arrow whose tip touches the edge to which it points; nothing for an unknown direction. */
export function buildArrowPath(width: number, height: number, direction: string): string {
  const head = 0.4 * Math.min(width, height)
  const half = 0.15 * Math.min(width, height)
  const isAcross = direction === 'left' || direction === 'right'
  if (!isAcross && direction !== 'up' && direction !== 'down') return ''
  const [length, breadth] = isAcross ? [width, height] : [height, width]
  const middle = breadth / 2
  const neck = length - head
  const along: Point[] = [
    [0, middle - half],
    [neck, middle - half],
    [neck, 0],
    [length, middle],
    [neck, breadth],
    [neck, middle + half],
    [0, middle + half],
  ]
  return joined(
    along.map(([far, across]): Point => {
      const to = direction === 'left' || direction === 'up' ? length - far : far
      return isAcross ? [to, across] : [across, to]
    }),
  )
}

type Command = [letter: string, ...shares: number[]]

const cross = 0.3
const far = 1 - cross

/** In shares of the box. */
const drawn: Record<string, Command[] | undefined> = {
  blob: [
    ['M', 0.5, 0],
    ['Q', 1, 0.1, 1, 0.5],
    ['Q', 1, 0.9, 0.5, 1],
    ['Q', 0, 0.9, 0, 0.5],
    ['Q', 0, 0.1, 0.5, 0],
  ],
  mountain: [
    ['M', 0, 1],
    ['L', 0.35, 0.15],
    ['L', 0.55, 0.5],
    ['L', 0.7, 0.25],
    ['L', 1, 1],
  ],
  wave: [
    ['M', 0, 0.5],
    ['Q', 0.25, 0, 0.5, 0.5],
    ['Q', 0.75, 1, 1, 0.5],
    ['L', 1, 1],
    ['L', 0, 1],
  ],
  arch: [
    ['M', 0, 1],
    ['L', 0, 0.4],
    ['Q', 0, 0, 0.5, 0],
    ['Q', 1, 0, 1, 0.4],
    ['L', 1, 1],
  ],
  cross: [
    ['M', cross, 0],
    ['L', far, 0],
    ['L', far, cross],
    ['L', 1, cross],
    ['L', 1, far],
    ['L', far, far],
    ['L', far, 1],
    ['L', cross, 1],
    ['L', cross, far],
    ['L', 0, far],
    ['L', 0, cross],
    ['L', cross, cross],
  ],
}

const rectangle: Command[] = [
  ['M', 0, 0],
  ['L', 1, 0],
  ['L', 1, 1],
  ['L', 0, 1],
]

/** A blob, a mountain, a wave, an arch or a cross that fills a box; a rectangle for any other name. */
export function buildDecorativeShapePath(width: number, height: number, kind: string): string {
  const place = (share: number, at: number) => Number((share * (at % 2 ? height : width)).toFixed(6))
  const commands = (drawn[kind] ?? rectangle).map(([letter, ...shares]) => {
    const numbers = shares.map(place)
    const pairs = Array.from({ length: numbers.length / 2 }, (_, at) => numbers.slice(at * 2, at * 2 + 2).join())
    return `${letter}${pairs.join(' ')}`
  })
  return [...commands, 'Z'].join(' ')
}
