import { expect, it } from 'vitest'
import { dragMargin, dragTabStop } from './rulerMoves'

const margins = { marginLeft: 1, marginRight: 1, marginTop: 2, marginBottom: 1 }

it.each([
  ['leaves an inch for the text', 'left', 7, 6.5],
  ['stops at the edge of the page', 'left', -2, 0],
  ['goes in steps of an eighth', 'left', 1.3, 1.25],
  ['counts the other margin from its own edge', 'right', 7, 1.5],
  ['above leaves the one below alone', 'bottom', 1, 5.5],
] as const)('a dragged margin %s', (_, side, x, expected) => {
  const moved = dragMargin(margins, side, x, 8.5)
  expect(moved[({ left: 'marginLeft', right: 'marginRight', bottom: 'marginBottom' } as const)[side]]).toBe(expected)
})

it('moves a tab stop between the margins, and drops one that is pulled off the ruler', () => {
  const stops = [{ id: 'a', position: 2 }]
  expect(dragTabStop(stops, 'a', { x: 9, below: 40 }, [1, 7.5])).toEqual([{ id: 'a', position: 7.5 }])
  expect(dragTabStop(stops, 'a', { x: 3, below: 41 }, [1, 7.5])).toEqual([])
})
