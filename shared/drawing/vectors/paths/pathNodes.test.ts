/*
 * Checks how an edited path is written, bent, cut and extended, using small nodes whose distances
 * can be worked out in the head. Most results are compared with plain numbers, and the last test
 * sends path text through parsing and contours and back to text.
 */
import { expect, it } from 'vitest'
import { contoursOfPath, contoursToCommands } from './contours'
import { commandsToPathString, parsePathData } from './pathCommands'
import {
  curveSegment,
  deleteNode,
  findNearestSegmentPoint,
  insertNodeOnSegment,
  moveNodeHandle,
  nodesBounds,
  nodesToPathData,
  type PathNode,
  setNodeType,
} from './pathNodes'

const node = (id: string, x: number, more: Partial<PathNode> = {}): PathNode => ({
  id,
  type: 'corner',
  x,
  y: 0,
  ...more,
})
const line = [node('a', 0), node('b', 10), node('c', 20)]
/**
 * The two handles have unequal lengths, 10 and 5, so that keeping a length and copying one give
 * different results.
 */
const bent = (type: PathNode['type']) => [node('a', 0, { type, handleIn: { x: -10, y: 0 }, handleOut: { x: 5, y: 0 } })]

it('writes straight lines, and a curve back to the start where there is one', () => {
  // Closing over a straight side writes no extra L, as Z draws that line itself. A bent side back
  // to the start needs its own C before the Z.
  expect(nodesToPathData(line.slice(0, 2))).toBe('M 0.00 0.00 L 10.00 0.00')
  expect(nodesToPathData(line.slice(0, 2), true)).toBe('M 0.00 0.00 L 10.00 0.00 Z')
  const [first, ...others] = [node('a', 0, { handleIn: { x: 0, y: 5 } }), node('b', 10)]
  expect(nodesToPathData([first, ...others], true)).toMatch(/C 10\.00 0\.00 0\.00 5\.00 0\.00 0\.00 Z$/)
  expect(nodesBounds(setNodeType([node('a', 0), node('b', 10, { handleIn: { x: 10, y: 40 } })], 'a', 'corner')).height)
    // The curve reaches less far than its handle.
    .toBeCloseTo(17.78, 1)
})

it.each<[PathNode['type'], boolean, object]>([
  ['smooth', false, { x: 5, y: 0 }],
  ['symmetric', false, { x: 20, y: 0 }],
  ['corner', false, { x: 5, y: 0 }],
  ['symmetric', true, { x: 5, y: 0 }],
])('lets the other handle of a %s point follow', (type, isBroken, handleOut) => {
  // The handle grows from 10 to 20. A smooth point keeps the other one at 5, a symmetric one takes
  // over 20, and a corner or a broken handle leaves it alone.
  const [moved] = moveNodeHandle(bent(type), 'a', 'in', { x: -20, y: 0 }, isBroken)
  expect(moved?.handleIn).toEqual({ x: -20, y: 0 })
  expect(moved?.handleOut?.x).toBeCloseTo((handleOut as { x: number }).x)
})

it('gives a point handles along its neighbours, and keeps a bend when one goes', () => {
  // The neighbours lie 20 apart and a quarter of that is 5, so the handles land at 10 - 5 and 10 +
  // 5.
  const smooth = setNodeType(line, 'b', 'symmetric')
  expect(smooth[1]).toMatchObject({ handleIn: { x: 5 }, handleOut: { x: 15 } })
  expect(deleteNode(line, 'b')).toEqual([line[0], line[2]])
  // The new handles reach 0.3 of the 20 between the neighbours: 0 + 6 and 20 - 6.
  expect(deleteNode(smooth, 'b')).toMatchObject([{ handleOut: { x: 6 } }, { handleIn: { x: 14 } }])
  // Three nodes of an open path have segments 0 and 1 only, so the same array comes back.
  expect(curveSegment(line, 2, false)).toBe(line)
  expect(curveSegment(line, 0, false)[1]).toMatchObject({ type: 'smooth', handleIn: { x: 7 } })
})

it('adds a point where the line is nearest, also between the last and the first', () => {
  const square = [node('a', 0), node('b', 100), node('c', 100, { y: 100 }), node('d', 0, { y: 100 })]
  // The closing side is exactly 10 away, and a place must be nearer than the tolerance to count.
  expect(findNearestSegmentPoint(square, { x: 10, y: 50 }, 10, true)).toBeUndefined()
  const place = findNearestSegmentPoint(square, { x: 4, y: 50 }, 10, true)
  expect(place).toMatchObject({ segmentIndex: 3, t: 0.5, distance: 4 })
  // Segment 3 runs from d back to a, so its new node goes to the end of the list.
  expect(insertNodeOnSegment(square, 3, 0.5, true).at(-1)).toMatchObject({ type: 'corner', x: 0, y: 50 })
})

it.each([
  ['M 0 0 L 10 0 L 10 10 Z M 2 2 L 4 2 L 4 4 Z'],
  ['M 0 0 C 0 5 5 10 10 10 C 15 10 20 5 20 0'],
  ['M 0 0 C 0 5 5 10 10 10 C 15 10 0 -5 0 0 Z'],
])('reads %s as points and writes it again', (data) => {
  const contours = contoursOfPath(parsePathData(data))
  expect(commandsToPathString(contoursToCommands(contours))).toBe(data)
})
