import { booleanPathOperation } from '~/shared/drawing/vectors/paths/combinePaths'
import type { PathData } from '~/shared/drawing/vectors/paths/pathCommands'
import { bench } from '~/tools/bench'

/** A wavy ring of so many curves. */
function ring(curves: number, shift: number): PathData {
  const at = (index: number) => {
    const angle = (index / curves) * 2 * Math.PI
    const radius = 300 + 40 * Math.sin(8 * angle)
    return { x: shift + radius * Math.cos(angle), y: radius * Math.sin(angle) }
  }
  const drawn = Array.from({ length: curves }, (_, index) => {
    const [from, to] = [at(index), at(index + 1)]
    const [wide, high] = [(to.x - from.x) / 3, (to.y - from.y) / 3]
    const bends = { x1: from.x + wide, y1: from.y + high + 0.1, x2: to.x - wide, y2: to.y - high + 0.1 }
    return { type: 'C' as const, ...bends, ...to }
  })
  return { commands: [{ type: 'M', ...at(0) }, ...drawn, { type: 'Z' }], fillRule: 'nonzero' }
}

/** The quickest of some tries, in milliseconds. */
function unitingTime(curves: number): number {
  const times = Array.from({ length: 20 }, () => {
    const start = performance.now()
    booleanPathOperation(ring(curves, 0), ring(curves, 120), 'union')
    return performance.now() - start
  })
  return Math.min(...times)
}

export default bench(async () => {
  const [few, many] = [unitingTime(100), unitingTime(1000)]
  return { 'Uniting paths of 1,000 curves, against 100': `${many.toFixed(0)} ms, ${(many / few).toFixed(1)} ×` }
})
