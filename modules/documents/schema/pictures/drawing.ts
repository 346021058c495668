export type Point = { x: number; y: number }
export type Stroke = { color: string; width: number; points: Point[] }

const isStroke = (stroke: unknown): stroke is Stroke => {
  const { color, width, points } = Object(stroke) as Partial<Stroke>
  return typeof color === 'string' && typeof width === 'number' && Array.isArray(points) && points.length > 0
}

/** The strokes that a picture was drawn with. */
export function readStrokes(text: string | null | undefined): Stroke[] {
  try {
    const stored: unknown = JSON.parse(text ?? '')
    return Array.isArray(stored) ? stored.filter(isStroke) : []
  } catch {
    return []
  }
}

const between = (from: Point, to: Point, share: number): Point => ({
  x: from.x + (to.x - from.x) * share,
  y: from.y + (to.y - from.y) * share,
})
const closest = (from: Point, to: Point, { x, y }: Point): number => {
  const length = Math.hypot(to.x - from.x, to.y - from.y) || 1
  const along = ((x - from.x) * (to.x - from.x) + (y - from.y) * (to.y - from.y)) / length ** 2
  const near = between(from, to, Math.min(1, Math.max(0, along)))
  return Math.hypot(near.x - x, near.y - y)
}

/** The strokes without what lies around a point: one that is rubbed out in its middle becomes two. */
export function eraseAt(strokes: Stroke[], at: Point, radius: number): Stroke[] {
  const isHit = (from: Point, to: Point, reach: number) => closest(from, to, at) < reach
  return strokes.flatMap((stroke) => {
    const { points } = stroke
    const reach = radius + stroke.width / 2
    const isTouched = points.some((point, index) => isHit(points[index - 1] ?? point, point, reach))
    if (!isTouched) return [stroke]
    const parts: Point[][] = [[]]
    for (const [index, point] of points.entries()) {
      const from = points[index - 1] ?? point
      // Only a part of a long line goes.
      const steps = isHit(from, point, reach) ? Math.ceil(Math.hypot(point.x - from.x, point.y - from.y) / 2) || 1 : 1
      for (let step = 1; step <= steps; step++) {
        const next = between(from, point, step / steps)
        if (isHit(next, next, reach)) parts.push([])
        else parts.at(-1)?.push(next)
      }
    }
    return parts.filter(({ length }) => length > 1).map((part) => ({ ...stroke, points: part }))
  })
}

const rounded = (number: number) => String(Math.round(number * 10) / 10)

/** One stroke as a part of an SVG; a single point is a dot. */
function strokeMarkup({ color, width, points }: Stroke, left: number, top: number): string {
  const paint = /^[#\w(),.% -]+$/.test(color) ? color : '#000000'
  const places = points.map(({ x, y }) => [rounded(x - left), rounded(y - top)] as const)
  const [[x, y] = []] = places
  if (places.length === 1) return `<circle cx="${x}" cy="${y}" r="${rounded(width / 2)}" fill="${paint}"/>`
  const line = places.map((place) => place.join()).join(' ')
  return `<polyline points="${line}" fill="none" stroke="${paint}" stroke-width="${rounded(width)}" stroke-linecap="round" stroke-linejoin="round"/>`
}

/** A sketch as a picture that is as large as what was drawn; nothing without strokes. */
export function drawingToSvgDataUrl(strokes: Stroke[]): { src: string; width: number; height: number } | undefined {
  const points = strokes.flatMap((stroke) => stroke.points)
  if (points.length === 0) return undefined
  const room = Math.max(...strokes.map((stroke) => stroke.width)) / 2 + 4
  const range = (places: number[]) => {
    const [least, most] = places.reduce(
      ([low, high], at) => [Math.min(low, at), Math.max(high, at)],
      [Infinity, -Infinity],
    )
    return { start: least - room, length: most - least + 2 * room }
  }
  const [across, down] = [range(points.map(({ x }) => x)), range(points.map(({ y }) => y))]
  const [width, height] = [rounded(across.length), rounded(down.length)]
  const shapes = strokes.map((stroke) => strokeMarkup(stroke, across.start, down.start)).join('')
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${shapes}</svg>`
  return { src: `data:image/svg+xml,${encodeURIComponent(svg)}`, width: Number(width), height: Number(height) }
}
