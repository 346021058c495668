/*
 * Checks the arithmetic of resizing, catching and fitting with plain numbers, without rendering
 * anything.
 */
import { expect, it } from 'vitest'
import { snapToGrid, usualGrid } from './grid'
import { resizeLockedAspect, snapToGuides } from './placing'
import { fitCanvas } from './useFittedCanvas'

it('keeps the shape of what is pulled', () => {
  expect(resizeLockedAspect('nw', 10, 0, 100, 50, 0, 0, 2)).toEqual({ x: 10, y: 5, width: 90, height: 45 })
  // Pulled down by 10, the height becomes 60 and the width 120; the 20 more are shared by both
  // sides, hence x at -10.
  expect(resizeLockedAspect('s', 0, 10, 100, 50, 0, 0, 2)).toEqual({ x: -10, y: 0, width: 120, height: 60 })
})

it('catches on the nearest line', () => {
  // The left edge catches here, 1 away from the middle line; nothing of the height is near enough.
  expect(snapToGuides(49, 20, 20, 10)).toMatchObject({ snappedX: 50, snappedY: 20, guides: [{ type: 'center' }] })
  // Left edge and middle are both 0.5 away from a line, and the first one tried wins.
  expect(snapToGuides(0.5, 20, 98, 10)).toMatchObject({ snappedX: 0, guides: [{ position: 0, type: 'edge' }] })
})

it('fits the film into its room', () => {
  // 1032 less a margin of 16 on both sides leaves 1000.
  expect(fitCanvas({ width: 1032, height: 2000 }, 2)).toEqual({ width: 1000, height: 500 })
  expect(fitCanvas({ width: 1032, height: 2000 }, 2, 16, 400)).toEqual({ width: 400, height: 200 })
})

it('catches on the grid while that is wanted', () => {
  const grid = { ...usualGrid, enabled: true, size: 10 }
  expect([14, 15].map((value) => snapToGrid(value, grid))).toEqual([10, 20])
  expect(snapToGrid(14, { ...grid, snapEnabled: false })).toBe(14)
})
