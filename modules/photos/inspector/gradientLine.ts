import type { LayerEffects } from '~/modules/photos/model/photoLayer'

type Gradient = NonNullable<LayerEffects['gradientOverlay']>
/** From where to where a gradient runs, as shares of the layer's box. */
export type GradientLine = Pick<Gradient, 'x1' | 'y1' | 'x2' | 'y2'>
type Size = { width: number; height: number }

export const firstLines: Record<'linear' | 'radial', GradientLine> = {
  linear: { x1: 0, y1: 0, x2: 0, y2: 1 },
  radial: { x1: 0.5, y1: 0.5, x2: 1, y2: 1 },
}

/** Another kind keeps the line that somebody has drawn. */
export function lineForKind(line: GradientLine, from: 'linear' | 'radial', to: 'linear' | 'radial'): GradientLine {
  const first = firstLines[from]
  const isFirst = (['x1', 'y1', 'x2', 'y2'] as const).every((key) => line[key] === first[key])
  return isFirst ? firstLines[to] : line
}

const degrees = 180 / Math.PI

/** Clockwise, from a line to the right. */
export const angleOfLine = ({ x1, y1, x2, y2 }: GradientLine, { width, height }: Size): number =>
  Math.round(Math.atan2((y2 - y1) * height, (x2 - x1) * width) * degrees)

/** Turns the line about its middle. One that runs over all of the layer still does. */
export function turnLine(line: GradientLine, size: Size, angle: number): GradientLine {
  const { x1, y1, x2, y2 } = line
  const { width, height } = size
  const roomAt = (turn: number) =>
    Math.abs(Math.cos(turn / degrees)) * width + Math.abs(Math.sin(turn / degrees)) * height
  const length = Math.hypot((x2 - x1) * width, (y2 - y1) * height)
  const half = (length * roomAt(angle)) / roomAt(angleOfLine(line, size)) / 2
  const [aside, down] = [(Math.cos(angle / degrees) * half) / width, (Math.sin(angle / degrees) * half) / height]
  const [x, y] = [(x1 + x2) / 2, (y1 + y2) / 2]
  return { x1: x - aside, y1: y - down, x2: x + aside, y2: y + down }
}
