import { expect, it } from 'vitest'
import { applyBrandColorEdits, applyBrandFontEdits, brandColorsOf, cmykOfHex, gradientCss } from './brandKitEdits'

const colors = brandColorsOf([
  { name: 'Primary', hex: '#33483F' },
  { name: 'Pine', hex: '#24453C', usage: 'primary', type: 'gradient', stops: [{ color: '#FF0000', position: 20 }] },
  { name: 'Sand', hex: '#ECDCC6', note: 'kept' },
])
const names = (list: { name: string }[]) => list.map(({ name }) => name)

it('changes colours by name, use or id, one after the other, and leaves the given list alone', () => {
  expect(names(applyBrandColorEdits(colors, [{ action: 'remove_color', targetName: 'primary' }]))).toEqual(['Sand'])
  expect(applyBrandColorEdits(colors, [{ action: 'remove_color' }, { action: 'update_color' }])).toEqual(colors)
  const changed = applyBrandColorEdits(colors, [
    { action: 'add_color' },
    { action: 'update_color', targetName: 'New Color', colorName: 'Kiln', gradientAngle: 0 },
    { action: 'update_color', targetId: 'at-2', cmyk: { c: 0, m: 7, y: 16, k: 7 }, gradientStops: [] },
    { action: 'update_color', targetName: 'kiln', colorName: '', hexValue: '' },
    { action: 'remove_font', targetName: 'Sand' },
  ])
  expect(changed.at(-1)).toMatchObject({ name: 'Kiln', type: 'solid', hex: '#000000', angle: 0 })
  expect(changed[2]).toMatchObject({ name: 'Sand', note: 'kept', cmyk: { m: 7 }, stops: [] })
  expect(colors[2]).not.toHaveProperty('cmyk.m')
})

it('begins a font as body text, and finds it by family or label', () => {
  const [font] = applyBrandFontEdits([], [{ action: 'add_font' }])
  expect(font).toMatchObject({ family: 'Inter', weights: [400, 700], source: 'google', label: 'Body' })
  expect(
    applyBrandFontEdits([font!], [{ action: 'update_font', targetName: 'body', fontFamily: 'Golos Text' }]),
  ).toEqual([{ ...font, family: 'Golos Text' }])
})

it('draws gradients in the order of their stops, and prints colours', () => {
  const stops = [
    { color: '#00FF00', position: 80 },
    { color: '#FF0000', position: 20, opacity: 50 },
  ]
  const gradient = { type: 'gradient', stops } as const
  expect(gradientCss(gradient)).toBe('linear-gradient(90deg, rgba(255,0,0,0.50) 20%, #00FF00 80%)')
  expect(gradientCss({ ...gradient, gradientType: 'radial' })).toMatch(/^radial-gradient\(circle, rgba/)
  expect(gradientCss({ ...gradient, stops: [] })).toBe('#cccccc')
  expect([cmykOfHex('#33483f'), cmykOfHex('#000000')]).toEqual([
    { c: 29, m: 0, y: 13, k: 72 },
    { c: 0, m: 0, y: 0, k: 100 },
  ])
})
