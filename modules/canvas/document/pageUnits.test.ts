import { expect, it } from 'vitest'
import { pageUnits, type RulerUnit, rulerTickSteps } from './pageUnits'

it.each<[RulerUnit, number, number, number]>([
  ['mm', 100, 10, 5],
  ['in', 49, 2, 1],
  ['px', 200, 50, 10],
  ['px', 50, 200, 100],
])('spaces a ruler in %s at %d %%', (unit, zoom, major, minor) => {
  expect(rulerTickSteps(unit, zoom)).toEqual({ major, minor, label: major })
})

it.each<[string, number, number, number | undefined, boolean, number]>([
  ['A4 at 150 pixels an inch', 1240, 1754, undefined, true, 150],
  ['a card on its side', 1050, 600, undefined, true, 300],
  ['a screen', 1920, 1080, undefined, false, 96],
  ['a size of its own from a file in points', 500, 500, 72, true, 72],
])('measures %s', (_name, width, height, source_px_per_inch, isPaper, pxPerInch) => {
  expect(pageUnits({ width, height }, { source_px_per_inch })).toEqual({ isPaper, pxPerInch })
})
