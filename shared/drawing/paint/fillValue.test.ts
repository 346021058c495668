import { expect, it } from 'vitest'
import { gradientToSvg } from './cssGradients'
import { fillToCss, fillToPaint, type FillValue, readFill, withFillType } from './fillValue'

const stops = [100, 0, 50].map((position) => ({ color: '#33483f', opacity: position === 50 ? 40 : 100, position }))
const written = '#33483f 0%, rgba(51, 72, 63, 0.4) 50%, #33483f 100%'

it.each<[FillValue, string]>([
  [{ type: 'linear', angle: 0, stops }, `linear-gradient(90deg, ${written})`],
  [{ type: 'diamond', stops }, `linear-gradient(45deg, ${written})`],
  [{ type: 'conic', stops }, `conic-gradient(from 0deg, ${written})`],
  [{ type: 'solid' }, '#3b82f6'],
  [{ type: 'image' }, 'transparent'],
])('writes a fill for style sheets', (fill, css) => {
  expect(fillToCss(fill)).toBe(css)
})

it.each(['linear', 'radial', 'conic', 'diamond'] as const)('keeps a %s gradient as it was made', (type) => {
  const paint = fillToPaint(withFillType({ type: 'solid', color: '#b9563a' }, type))
  expect(readFill(paint)).toMatchObject({ type, stops: [{ color: '#b9563a' }, { color: '#ffffff', position: 100 }] })
  expect(fillToPaint(readFill(paint))).toBe(paint)
  expect(gradientToSvg(paint, 'cup', 100, 60)?.defs).toContain('id="cup"')
  expect(withFillType(readFill(paint), 'solid')).toEqual({ type: 'solid', color: '#b9563a' })
})

it('begins a gradient that can be seen on a white page, too', () => {
  const [first, last] = withFillType({ type: 'solid', color: '#FFFFFF' }, 'linear').stops ?? []
  expect(first?.color.toLowerCase()).not.toBe(last?.color.toLowerCase())
})

it('reads the gradient of a drawing, whose places are those of its element', () => {
  const color = (r: number) => ({ type: 'rgb', r, g: 0, b: 0 }) as const
  const ends = [color(255), color(0)].map((each, offset) => ({ offset, color: each }))
  const fill = readFill({ type: 'linear', x1: 0, y1: 0, x2: 80, y2: 0, stops: ends })
  expect(fill).toMatchObject({ type: 'linear', angle: 90, stops: [{ position: 0 }, { position: 100 }] })
})
