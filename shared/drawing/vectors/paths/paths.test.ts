/*
 * Checks path parsing, boolean operations, outlines, boxes and scaling against values known from
 * geometry. Areas are measured by flattening the result finely, so the tests do not depend on
 * which commands an operation returns or where it starts.
 */
import { expect, it } from 'vitest'
import { booleanPathOperation, type BooleanOperation, outlineOfLine } from './combinePaths'
import { flattenPathToRings } from './flattenPath'
import { computePathBounds } from './pathBoxes'
import { commandsToPathString, parsePathData, type PathData, scalePathCommand } from './pathCommands'
import { signedArea } from './winding'

const path = (data: string): PathData => ({ commands: parsePathData(data), fillRule: 'nonzero' })
/**
 * Signed areas are added before the sign is dropped, so a hole drawn the other way round is taken
 * off.
 */
const areaOf = (drawn: PathData) =>
  Math.abs(flattenPathToRings(drawn, 200).reduce((sum, ring) => sum + signedArea(ring), 0))
/**
 * Two relative half arcs, from the left end to the right and back, around a middle on the x axis.
 */
const circle = (x: number, radius = 50) =>
  path(`M${x - radius} 0a${radius} ${radius} 0 1 0 ${2 * radius} 0a${radius} ${radius} 0 1 0 ${-2 * radius} 0z`)

// The s and t shorthands mirror the previous control point: 5 5 about 5 0 gives 5 -5. Arc flags
// may stand without spaces, so 1010 reads as 1, 0, 10. After z the pen is back at the start, hence
// L 5 5.
it.each([
  ['m 10 10 l 5 0 h 5 v 5 z', 'M 10 10 L 15 10 L 20 10 L 20 15 Z'],
  ['M0 0c0 5 5 5 5 0s5-5 5 0', 'M 0 0 C 0 5 5 5 5 0 C 5 -5 10 -5 10 0'],
  ['M0 0q5 5 10 0t10 0', 'M 0 0 Q 5 5 10 0 Q 15 -5 20 0'],
  ['M0 0a5 5 0 1010 0zl5 5', 'M 0 0 A 5 5 0 1 0 10 0 Z L 5 5'],
])('reads %s', (data, absolute) => {
  expect(commandsToPathString(parsePathData(data))).toBe(absolute)
})

/** Two circles of the same size whose middles lie one radius apart. */
const shared = 50 ** 2 * ((2 * Math.PI) / 3 - Math.sqrt(3) / 2)
const whole = Math.PI * 50 ** 2

it.each<[BooleanOperation, number]>([
  ['union', 2 * whole - shared],
  ['intersect', shared],
  ['subtract', whole - shared],
  ['exclude', 2 * (whole - shared)],
])('keeps the curves of circles after %s', (operation, area) => {
  const { path: joined } = booleanPathOperation(circle(0), circle(50), operation)
  expect(joined && areaOf(joined) / area).toBeCloseTo(1, 2)
  // Few commands and no L show that the arcs were not broken up into short lines.
  expect(joined?.commands.length).toBeLessThan(20)
  expect(joined?.commands.some(({ type }) => type === 'L')).toBe(false)
})

// Both arcs end at y 0, so a box around the end points alone would have no height.
it('finds the box of a circle, whose arcs end on one line', () => {
  const { x, y, width, height } = computePathBounds(circle(0))
  expect([x, y, width, height].map(Math.round)).toEqual([-50, -50, 100, 100])
})

it('turns a line into the area that it covers', () => {
  expect(areaOf(outlineOfLine(path('M0 0L100 0'), { width: 10 }))).toBeCloseTo(1000, 0)
})

it('moves the points of a path and only scales the radii of its arcs', () => {
  const arc = { type: 'A', rx: 2, ry: 3, rotation: 30, largeArc: true, sweep: false, x: 1, y: 1 } as const
  // Points are scaled, then shifted: 1 * 2 + 10 = 12 and 1 * 3 + 20 = 23. The radii have no place,
  // so the shift leaves them out.
  expect(scalePathCommand(arc, 2, 3, 10, 20)).toEqual({ ...arc, rx: 4, ry: 9, x: 12, y: 23 })
})
