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
