import { expect, it } from 'vitest'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { roundedRoutePath } from './connectorPaths'
import { isClear, routeConnector } from './routeConnector'
import { syncConnectorBounds, withConnectorWays } from './syncConnectorBounds'

const box = (x: number, y: number, width = 220, height = 180) => ({ x, y, width, height })
const note = (id: string, x: number, y: number, more: Partial<CanvasElement> = {}): CanvasElement => ({
  id,
  type: 'sticky',
  ...box(x, y),
  ...more,
})
const line: CanvasElement = { id: 'line', type: 'connector', connectorFromId: 'a', connectorToId: 'b' }
const lineOf = (elements: CanvasElement[]) => elements.find(({ type }) => type === 'connector')
const ends = (elements: CanvasElement[]) => {
  const { x = 0, y = 0, connectorPoints = [] } = lineOf(elements) ?? {}
  return [connectorPoints.at(0), connectorPoints.at(-1)].map((point) => [(point?.x ?? 0) + x, (point?.y ?? 0) + y])
}

it('leads straight from side to side, and around what lies between', () => {
  const [from, to] = [box(0, 0), box(800, 0)]
  expect(routeConnector({ from, to }).points).toEqual([
    { x: 220, y: 90 },
    { x: 800, y: 90 },
  ])
  const obstacles = [box(400, 0), box(400, 200)]
  const { points } = routeConnector({ from, to, obstacles })
  expect(isClear(points, obstacles)).toBe(true)
  expect(points.slice(1).every(({ x, y }, at) => x === points[at]?.x || y === points[at]?.y)).toBe(true)
})

it.each([
  ['narrow gaps in a grid of notes', box(0, 0), box(480, 200), [box(240, 0), box(240, 200), box(0, 200), box(480, 0)]],
  ['a neighbour 20 pixels away', box(0, 0), box(240, 0), []],
  ['one above the other', box(0, 0), box(0, 500), [box(0, 250)]],
])('finds a way through %s', (_, from, to, obstacles) => {
  const { points, fromAnchor, toAnchor } = routeConnector({ from, to, obstacles })
  expect(isClear(points, obstacles, 1)).toBe(true)
  expect(points[0]).toMatchObject({ x: fromAnchor.x, y: fromAnchor.y })
  expect(points.at(-1)).toMatchObject({ x: toAnchor.x, y: toAnchor.y })
})

it('rounds corners by at most half of what meets in them', () => {
  const corner = [
    { x: 0, y: 0 },
    { x: 10, y: 0 },
    { x: 10, y: 100 },
  ]
  expect(roundedRoutePath(corner, 8)).toBe('M 0 0 L 5 0 Q 10 0 10 5 L 10 100')
  expect(roundedRoutePath(corner.slice(1), 8)).toBe('M 10 0 L 10 100')
})

it('follows its ends on the page, also out of a section that moves, and of a turned note', () => {
  const section: CanvasElement = { id: 's', type: 'section', ...box(1000, 100, 600, 500) }
  const before = [section, note('a', 20, 60, { parentId: 's' }), note('b', 0, 120), line]
  const placed = syncConnectorBounds([], before)
  expect(ends(placed)).toEqual([
    [1020, 250],
    [220, 210],
  ])
  expect(lineOf(placed)).toMatchObject({ x: 100, y: 200, width: 1040, height: 60 })
  const moved = placed.map((element) => (element.id === 's' ? { ...element, x: 1100 } : element))
  expect(ends(syncConnectorBounds(placed, moved))[0]).toEqual([1120, 250])
  const turned = placed.map((element) => (element.id === 'b' ? { ...element, rotation: 90 } : element))
  expect(ends(syncConnectorBounds(placed, turned))[1]).toEqual([200, 210])
})

it('leaves lines alone that nothing concerns, and leads those around that are blocked', () => {
  const placed = syncConnectorBounds([], [note('a', 0, 0), note('b', 900, 0), note('c', 400, 800), line])
  const aside = placed.map((element) => (element.id === 'c' ? { ...element, y: 900 } : element))
  expect(lineOf(syncConnectorBounds(placed, aside))).toBe(lineOf(placed))
  const between = placed.map((element) => (element.id === 'c' ? { ...element, y: 10 } : element))
  const around = lineOf(syncConnectorBounds(placed, between))
  expect(around?.connectorPoints?.length).toBeGreaterThan(2)
  const alone = placed.filter(({ id }) => id !== 'b').map((one) => (one.id === 'a' ? { ...one, x: 50 } : one))
  expect(lineOf(syncConnectorBounds(placed, alone))).toBe(lineOf(placed))
})

it('leads a line straight again once nothing lies in its way, whether that was moved or deleted', () => {
  const around = syncConnectorBounds([], [note('a', 0, 0), note('b', 900, 0), note('c', 400, 10), line])
  expect(lineOf(around)?.connectorPoints?.length).toBeGreaterThan(2)
  const aside = around.map((element) => (element.id === 'c' ? { ...element, y: 900 } : element))
  for (const after of [aside, around.filter(({ id }) => id !== 'c')])
    expect(lineOf(syncConnectorBounds(around, after))?.connectorPoints).toHaveLength(2)
})

it('joins a line that was stored without its way, and one of which two people have each moved an end', () => {
  const stored = {
    id: 'page',
    name: '',
    width: 1920,
    height: 1080,
    elements: [note('a', 0, 0), note('b', 900, 0), line],
  }
  const [page = stored] = withConnectorWays([stored])
  const placed = page.elements
  expect(lineOf(placed)?.connectorPoints).toHaveLength(2)
  expect(withConnectorWays([page])[0]).toBe(page)
  const torn = placed.map((element) => (element.id === 'b' ? { ...element, y: 500 } : element))
  const [joined] = withConnectorWays([{ ...page, elements: torn }])
  expect(ends(joined?.elements ?? [])).toEqual([
    [220, 90],
    [900, 590],
  ])
})
