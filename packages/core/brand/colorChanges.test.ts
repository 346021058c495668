import { expect, it } from 'vitest'
import { brandColorsOf } from './brandKitEdits'
import { colorChanges, printedAsBefore, withGradients } from './colorChanges'

const cmyk = { c: 12, m: 76, y: 82, k: 8 }
const stops = ['#B9563A', '#C8913A'].map((color, at) => ({ color, position: at * 100 }))
const before = brandColorsOf([
  { id: 'clay', name: 'Terracotta', hex: '#b9563a', cmyk },
  { id: 'sand', name: 'Sand', hex: '#ecdcc6' },
  { id: 'glow', name: 'Kiln glow', type: 'gradient', stops },
])
const purple = before.map((color) => (color.id === 'clay' ? { ...color, hex: '#6b3fa0' } : color))

it('leads gradients after the colours of their kit, but for stops that were changed meanwhile', () => {
  const [, , glow] = withGradients(before, purple)
  expect(glow).toMatchObject({ hex: '#6B3FA0', stops: [{ color: '#6B3FA0' }, { color: '#C8913A' }] })
  const own = purple.map((color) => (color.stops ? { ...color, stops: color.stops.toReversed() } : color))
  expect(withGradients(before, own)[2]).toEqual({ ...own[2], hex: '#C8913A' })
})

it('takes no gradient for a colour that others wear', () => {
  const other = before.map((color) => (color.stops ? { ...color, hex: '#000000' } : color))
  expect(colorChanges(before, other)).toEqual({})
})

it('names colours that would be printed as they were', () => {
  expect(printedAsBefore(before, purple).map(({ name }) => name)).toEqual(['Terracotta'])
  expect(printedAsBefore(before, [{ ...purple[0]!, cmyk: { ...cmyk, c: 60 } }])).toEqual([])
  expect(printedAsBefore(before, before)).toEqual([])
})
