type Point = [x: number, y: number]

const outlines: Record<string, Point[] | undefined> = {
  triangle: [
    [0.5, 0],
    [1, 1],
    [0, 1],
  ],
  star: [
    [0.5, 0],
    [0.61, 0.35],
    [0.98, 0.35],
    [0.68, 0.57],
    [0.79, 0.91],
    [0.5, 0.7],
    [0.21, 0.91],
    [0.32, 0.57],
    [0.02, 0.35],
    [0.39, 0.35],
  ],
  diamond: [
    [0.5, 0],
    [1, 0.5],
    [0.5, 1],
    [0, 0.5],
  ],
}

export const shapeTypes = ['rectangle', 'circle', 'triangle', 'star', 'diamond'] as const

/** The outline of a shape as a style; rectangles need none. */
export function shapeClipPath(shape: string | undefined): string | undefined {
  if (shape === 'circle') return 'ellipse(50% 50%)'
  const points = outlines[shape ?? '']
  return points && `polygon(${points.map(([x, y]) => `${x * 100}% ${y * 100}%`).join(', ')})`
}

/** The same as a path on a canvas, in a box that begins at 0, 0. */
export function outlineShape(
  context: Pick<CanvasRenderingContext2D, 'beginPath' | 'ellipse' | 'rect' | 'moveTo' | 'lineTo' | 'closePath'>,
  shape: string | undefined,
  { width, height }: { width: number; height: number },
): void {
  const points = outlines[shape ?? '']
  context.beginPath()
  if (shape === 'circle') context.ellipse(width / 2, height / 2, width / 2, height / 2, 0, 0, 2 * Math.PI)
  else if (!points) context.rect(0, 0, width, height)
  points?.forEach(([x, y], index) => context[index === 0 ? 'moveTo' : 'lineTo'](x * width, y * height))
  context.closePath()
}
