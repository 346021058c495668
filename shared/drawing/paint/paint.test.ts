import { expect, it } from 'vitest'
import { curvesToCssFilter, hueSaturationToCssFilter } from './adjustments'
import { colorWithOpacity, splitRgbaColor } from './colors'
import { gradientToSvg, paintToCss } from './cssGradients'
import { elementSvgTransform } from './elementBoxStyle'
import { pathBounds } from '~/shared/drawing/vectors/paths/pathBoxes'
import { placePathData } from '~/shared/drawing/vectors/paths/pathData'
import { boxShadowCss } from './shadows'
import { radialGradientToSvg, vectorGradientToSvg } from './vectorGradients'

it.each([
  ['#ff0000', 50, 'rgba(255, 0, 0, 0.5)'],
  ['rgba(0, 0, 0, 0.8)', 50, 'rgba(0, 0, 0, 0.5)'],
  ['hsl(10 20% 30%)', 25, 'hsla(10 20% 30%, 0.25)'],
  ['red', 50, 'red'],
  ['#ff0000', 100, '#ff0000'],
  ['', 50, 'transparent'],
])('paints %s at %i percent', (color, opacity, painted) => {
  expect(colorWithOpacity(color, opacity)).toBe(painted)
})

it('splits only colours that name their opacity', () => {
  expect(splitRgbaColor('rgba(255, 0, 0, 0.5)')).toEqual({ hex: '#ff0000', opacity: 50 })
  expect(splitRgbaColor('rgb(10, 20, 30)')).toEqual({ hex: '#000000', opacity: 25 })
})

const ink = { type: 'cmyk', c: 0, m: 1, y: 1, k: 0 } as const

it('shows inks alike wherever a gradient lies', () => {
  const gradient = { type: 'radial', cx: 2 / 3, cy: 0.5, r: 1, stops: [{ offset: 0, color: ink }] } as const
  expect(vectorGradientToSvg({ ...gradient, stops: [...gradient.stops] }, 'g')?.defs).toContain('rgb(237,28,36)')
  const boxed = radialGradientToSvg({ ...gradient, stops: [...gradient.stops] }, 'g')
  expect(boxed?.defs).toContain('cx="0.6667"')
  expect(boxed?.defs).toContain('rgb(237,28,36)')
  expect(vectorGradientToSvg({ ...gradient, stops: [] }, 'g')).toBeUndefined()
})

it('draws a CSS gradient along the same line, and lets no colour end its attribute', () => {
  const paint = gradientToSvg('linear-gradient(to right, rgb(1, 2, 3), #fff 40%, "><script>)', 'a', 200, 100)
  expect(paint?.fill).toBe('url(#a)')
  expect(paint?.defs).toContain('x1="0" y1="50" x2="200" y2="50"')
  expect(paint?.defs).toContain('<stop offset="0.4" stop-color="#fff"/>')
  expect(paint?.defs).not.toContain('<script>')
})

it('paints a box with the line, the circle and the cover of a gradient', () => {
  const stops = [
    { offset: 0, color: { type: 'rgb', r: 1, g: 2, b: 3 } as const },
    { offset: 1, color: { type: 'rgb', r: 4, g: 5, b: 6, a: 0.5 } as const },
  ]
  const box = { width: 200, height: 100 }
  expect(paintToCss({ type: 'linear', x1: 50, y1: 0, x2: 150, y2: 0, stops }, box)).toBe(
    'linear-gradient(90deg, rgb(1,2,3) 25%, rgba(4,5,6,0.5) 75%)',
  )
  expect(paintToCss({ type: 'radial', cx: 20, cy: 30, r: 40, stops }, box)).toBe(
    'radial-gradient(circle at 20px 30px, rgb(1,2,3) 0px, rgba(4,5,6,0.5) 40px)',
  )
})

it('draws no shadow when the list that stands for it has none on', () => {
  const shadow = { enabled: true, offsetX: 1, offsetY: 2, blur: 3, spread: 0, color: 'red' }
  expect(boxShadowCss(shadow, undefined)).toBe('1px 2px 3px 0px red')
  expect(boxShadowCss(shadow, [{ ...shadow, enabled: false }])).toBe('none')
})

it('turns about the centre', () => {
  const element = { id: 'a', type: 'image', x: 10, y: 20, width: 100, height: 50 } as const
  expect(elementSvgTransform(element)).toBe('translate(10 20)')
  expect(elementSvgTransform({ ...element, rotation: 45 })).toBe(
    'translate(10 20) translate(50 25) rotate(45) translate(-50 -25)',
  )
})

it('judges curves by their ends and middle, and colours a picture after taking its colours', () => {
  const ends = [
    { input: 0, output: 0 },
    { input: 255, output: 255 },
  ]
  const lifted = { enabled: true, points: [ends[0]!, { input: 128, output: 160 }, ends[1]!] }
  expect(curvesToCssFilter(lifted)).toEqual({ filter: `brightness(${1 + 33 / 255})` })
  expect(curvesToCssFilter({ enabled: true, points: ends })).toEqual({})
  expect(hueSaturationToCssFilter({ enabled: true, colorize: true, colorizeHue: 30, colorizeSaturation: 50 })).toEqual({
    filter: 'grayscale(1) hue-rotate(30deg) saturate(0.5)',
  })
})

it.each([
  ['M10 10h20v-5z', 'M20,30h40v-15Z'],
  ['m10 10 20 0a5 5 0 01 4 4', 'm20,30l40,0a10,15,0,0,1,8,12'],
])('scales %s', (data, scaled) => {
  expect(placePathData(data, 2, 3).toLowerCase()).toBe(scaled.toLowerCase())
})

it('bounds a path of relative parts', () => {
  expect(pathBounds('M10 10h20v30H0z')).toEqual({ x: 0, y: 10, width: 30, height: 30 })
  expect(pathBounds('')).toBeUndefined()
})
