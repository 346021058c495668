/*
 * Checks the grid arithmetic with one photo of 1000 × 600 and one grid of three columns, 20 apart.
 * Each column is (1000 - 2 × 20) / 3 = 320 wide, so they lie at 0–320, 340–660 and 680–1000, and
 * the expected numbers below follow from that.
 */
import { expect, it } from 'vitest'
import type { LayoutGrid } from '~/modules/photos/model/photoLayer'
import {
  columnEdges,
  columnSpans,
  layoutSnapTargets,
  snapBoxToColumn,
  snapMoveOffset,
  snapResizeToColumnEdges,
} from './layoutGrids'

const margins = { marginLeft: 0, marginRight: 0, marginTop: 0, marginBottom: 0 }
const columns: LayoutGrid = {
  ...margins,
  enabled: true,
  type: 'column',
  columns: 3,
  rows: 2,
  gutter: 20,
  color: '#ff0000',
  opacity: 20,
}
const box = { x: 330, y: 10, width: 100, height: 50 }

it('knows where things catch', () => {
  expect(layoutSnapTargets([columns], 1000, 600, 'auto')).toEqual({
    x: [0, 500, 1000, 160, 320, 340, 660, 680, 840],
    y: [0, 300, 600],
  })
  // The same grid given twice still yields three spans, as equal ones are merged.
  expect(columnSpans([columns, columns], 1000, 'column')).toHaveLength(3)
  expect(columnSpans([columns], 1000, 'row')).toEqual([])
  // Two gaps of 500 use up the whole width, so only the photo's own edges are left.
  const narrow = { ...columns, gutter: 500 }
  expect([columnEdges([narrow], 1000, 'auto'), columnSpans([narrow], 1000, 'auto')]).toEqual([[0, 1000], []])
})

it('catches a box that is moved, up to the distance and on the sides that are meant', () => {
  const targets = layoutSnapTargets([columns], 1000, 600, 'auto')
  const move = (dx: number, mode: 'auto' | 'row' | 'none') => snapMoveOffset(box, dx, -7, targets, 6, mode)
  // The left side at 334 is exactly 6 from 340, which still catches; the top at 3 goes to 0.
  expect(move(4, 'auto')).toEqual({ dx: 10, dy: -10 })
  // One less leaves 7 to go, which is too far.
  expect(move(3, 'auto').dx).toBe(3)
  expect(move(4, 'row')).toEqual({ dx: 4, dy: -10 })
  expect(move(4, 'none')).toEqual({ dx: 4, dy: -7 })
})

it('fits boxes to columns', () => {
  const spans = columnSpans([columns], 1000, 'auto')
  // The middle at 495 is 5 from 500; the height becomes 50 × 320 / 100 = 160.
  expect(snapBoxToColumn(box, { ...box, x: 445 }, spans, 6)).toEqual({ x: 340, y: 10, width: 320, height: 160 })
  expect(snapBoxToColumn(box, box, spans, 6)).toBe(box)
  const edges = columnEdges([columns], 1000, 'auto')
  // The right side at 656 catches on 660.
  expect(snapResizeToColumnEdges(box, { ...box, width: 326 }, 'e', edges, 6).width).toBe(330)
  expect(snapResizeToColumnEdges(box, { ...box, x: 315, width: 115 }, 'w', edges, 6)).toMatchObject({
    x: 320,
    width: 110,
  })
})
