import { identity, type Matrix } from '~/shared/drawing/vectors/geometry'
import { attributeOf, numbersIn, type SvgNode } from '~/shared/drawing/vectors/svg/svgNode'

/** Where the content of a drawing lies, in a frame of that size. */
export function viewportMatrix(node: SvgNode, width: number, height: number): Matrix {
  const [left = 0, top = 0, wide = 0, high = 0] = numbersIn(attributeOf(node, 'viewBox'))
  if (!(wide > 0 && high > 0)) return identity
  const fit = attributeOf(node, 'preserveAspectRatio') ?? 'xMidYMid meet'
  const scales = { x: width / wide, y: height / high }
  if (!fit.includes('none')) {
    const even = fit.includes('slice') ? Math.max(scales.x, scales.y) : Math.min(scales.x, scales.y)
    Object.assign(scales, { x: even, y: even })
  }
  const share = (name: string) => (fit.includes(`${name}Min`) ? 0 : fit.includes(`${name}Max`) ? 1 : 0.5)
  return {
    ...identity,
    a: scales.x,
    d: scales.y,
    e: (width - wide * scales.x) * share('x') - left * scales.x,
    f: (height - high * scales.y) * share('Y') - top * scales.y,
  }
}
