/*
 * Pins the steps on the zoom thresholds and just below one: 49 % already gets the widest spacing.
 */
import { expect, it } from 'vitest'
import { type RulerUnit, rulerTickSteps } from './rulerUnits'

it.each<[RulerUnit, number, number, number]>([
  ['mm', 100, 10, 5],
  ['cm', 100, 1, 0.5],
  ['in', 49, 2, 1],
  ['px', 200, 50, 10],
  ['px', 50, 200, 100],
])('spaces a ruler in %s at %d %%', (unit, zoom, major, minor) => {
  expect(rulerTickSteps(unit, zoom)).toEqual({ major, minor, label: major })
})
