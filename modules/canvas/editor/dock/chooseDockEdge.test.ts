import { expect, it } from 'vitest'
import { chooseDockEdge, type DockEdge } from './chooseDockEdge'

const sides: DockEdge[] = ['left', 'right']

it.each([
  ['near the lower edge, though nearer to the left one', 10, 700, [...sides, 'bottom'], 'bottom'],
  ['there without the lower edge', 10, 700, sides, 'left'],
  ['in the very middle', 500, 100, sides, 'left'],
  ['to the right', 800, 100, [...sides, 'bottom'], 'right'],
  ['where no edge is free', 10, 100, [], 'right'],
] satisfies [string, number, number, DockEdge[], DockEdge][])('docks a panel %s', (_, x, y, allowed, edge) => {
  expect(chooseDockEdge(x, y, 200, 40, 1200, 800, allowed)).toBe(edge)
})
