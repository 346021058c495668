/*
 * Checks the pure path functions of the pen without an editor: changing the kind of a point,
 * writing SVG data, adding points and finding the segment near a place. The paths are small and
 * made by one helper, so the expected coordinates can be worked out by hand.
 */
import { expect, it } from 'vitest'
import { cycleAnchorType, hitPenPath, insertAnchorOnSegment, type PenAnchor, penPathToSvg } from './penPath'

/**
 * The id comes from the coordinates, so points of one path must differ in place unless an id is
 * given.
 */
const anchor = (x: number, y: number, more: Partial<PenAnchor> = {}): PenAnchor => ({
  id: `${x},${y}`,
  type: 'corner',
  x,
  y,
  ...more,
})

it('makes a curve of a corner, and a corner of a curve', () => {
  // A point without neighbours gets level handles, 20 to each side.
  const alone = cycleAnchorType(anchor(100, 50), 0, [anchor(100, 50)], false)
  expect(alone).toMatchObject({ type: 'smooth', handleIn: { x: 80, y: 50 }, handleOut: { x: 120, y: 50 } })
  const back = cycleAnchorType(alone, 0, [alone], false)
  expect([back.type, back.handleIn, back.handleOut]).toEqual(['corner', undefined, undefined])

  // A third of the way to the nearer neighbour, which of a closed path may be its first point.
  const corners = [anchor(0, 0), anchor(90, 0), anchor(90, 30)]
  // The neighbours are 30 and about 95 away. A third of 30 is 10, hence the handle at 80.
  const last = corners[2] ?? anchor(0, 0)
  expect(cycleAnchorType(last, 2, corners, true).handleOut).toEqual({ x: 80, y: 30 })
})

it('writes lines and curves, the way back, and the line to the pointer', () => {
  const anchors = [anchor(0, 0), anchor(10, 0, { handleOut: { x: 15, y: 0 } }), anchor(20, 10)]
  expect(penPathToSvg({ anchors: [], closed: false })).toBe('')
  // A missing handle stands on its own point, so 20 10 appears twice.
  expect(penPathToSvg({ anchors, closed: false })).toBe('M 0 0 L 10 0 C 15 0 20 10 20 10')
  expect(penPathToSvg({ anchors: anchors.slice(0, 2), closed: false }, { x: 30, y: 5 })).toBe(
    'M 0 0 L 10 0 C 15 0 30 5 30 5',
  )
  expect(penPathToSvg({ anchors, closed: true }, { x: 30, y: 5 })).toMatch(/Z$/)
})

it('adds points on straight lines, on curves, and on the way back to the start', () => {
  const anchors = [anchor(0, 0), anchor(10, 0), anchor(10, 10)]
  const { path, newAnchorIdx } = insertAnchorOnSegment({ anchors, closed: true }, 0, 0.5)
  expect([newAnchorIdx, path.anchors[1]]).toMatchObject([1, { x: 5, y: 0, type: 'corner' }])
  // Segment 2 leads from the last point back to the first. Its middle is 5, 5, and the new point
  // goes to the end of the list.
  const closing = insertAnchorOnSegment({ anchors, closed: true }, 2, 0.5)
  expect([closing.newAnchorIdx, closing.path.anchors.at(-1)]).toMatchObject([3, { x: 5, y: 5 }])
  // The place is about 1.4 from the closing line, well within 5.
  expect(hitPenPath({ anchors, closed: true }, { x: 4, y: 6 }, 5)).toMatchObject({ segmentIndex: 2 })
  // The nearest point of the open path is its end at 10, 10, about 8.5 away.
  expect(hitPenPath({ anchors, closed: false }, { x: 4, y: 16 }, 5)).toBeUndefined()
})
