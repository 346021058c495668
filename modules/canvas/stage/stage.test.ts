import { expect, it } from 'vitest'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import { createDesignStore } from '~/modules/canvas/document/designStore'
import { elementMatrix } from '~/shared/drawing/page/elementGeometry'
import { applyMatrix } from '~/shared/drawing/vectors/geometry'
import { createElementBoxes } from './elementBoxes'
import { resizedBox } from './resizeElement'
import { type Handle, proportionalResize } from './resizeRules'
import { scaledTogether } from '~/shared/drawing/settling/scaleElements'
import { snapBox, snapLines } from './snapping'

const box = { x: 0, y: 0, width: 200, height: 100 }

it.each([
  ['se', 30, 10, { x: 0, y: 0, width: 230, height: 115 }],
  ['se', 10, 30, { x: 0, y: 0, width: 260, height: 130 }],
  ['nw', 20, 10, { x: 20, y: 10, width: 180, height: 90 }],
  ['n', 0, -10, { x: 0, y: -10, width: 220, height: 110 }],
] satisfies [Handle, number, number, object][])(
  'keeps the proportions when %s is dragged by %i, %i',
  (handle, dx, dy, resized) => {
    expect(proportionalResize(handle, dx, dy, box, 2)).toEqual(resized)
  },
)

const element = (fields: Partial<CanvasElement>): CanvasElement => ({ id: 'a', type: 'rectangle', ...box, ...fields })

it('keeps the opposite corner of a turned and mirrored element where it is seen', () => {
  const turned = element({ rotation: 40, scaleX: -1, x: 50, y: 20 })
  const cornerOf = (one: CanvasElement) => applyMatrix(elementMatrix(one), { x: 0, y: 0 })
  const resized = { ...turned, ...resizedBox(turned, 'se', { x: 37, y: 12 }) }
  expect(resized.width).toBe(237)
  expect(cornerOf(resized).x).toBeCloseTo(cornerOf(turned).x, 1)
  expect(cornerOf(resized).y).toBeCloseTo(cornerOf(turned).y, 1)
})

it('stops at the least size, but lets a thin line stay thin', () => {
  expect(resizedBox(element({}), 'w', { x: 500, y: 0 })).toEqual({ x: 180, y: 0, width: 20, height: 100 })
  expect(resizedBox(element({ height: 2 }), 'e', { x: 10, y: 0 })).toEqual({ x: 0, y: 0, width: 210, height: 2 })
  expect(resizedBox(element({ type: 'circle', width: 100 }), 'e', { x: 20, y: 0 })).toMatchObject({
    width: 120,
    height: 120,
  })
})

it.each([
  ['a circle stays one', { width: 100, height: 100 }, [130, 130]],
  ['an ellipse follows the pointer', { width: 200, height: 100 }, [230, 110]],
])('%s when a corner is dragged', (_, size, resized) => {
  const { width, height } = resizedBox(element({ type: 'circle', ...size }), 'se', { x: 30, y: 10 })
  expect([width, height]).toEqual(resized)
})

it('scales what is chosen together, turned pictures along the page', () => {
  const lying = element({ rotation: 90 })
  const [[, patch]] = scaledTogether([lying], () => [], box, { ...box, width: 400 }) as [[string, CanvasElement]]
  expect(patch.width).toBeCloseTo(200)
  expect(patch.height).toBeCloseTo(200)
})

it('scales every size in a text that is scaled with others', () => {
  const richText = '<p>Cups <b style="font-size: 40px">480 kr</b></p>'
  const twice = { ...box, width: box.width * 2, height: box.height * 2 }
  const price = element({ type: 'text', fontSize: 20, richText })
  expect(scaledTogether([price], () => [], box, twice)[0]?.[1]).toMatchObject({
    fontSize: 40,
    richText: '<p>Cups <b style="font-size: 80px">480 kr</b></p>',
  })
})

it('snaps to the nearest line within reach, and shows where it meets', () => {
  const page = { x: 0, y: 0, width: 1000, height: 500 }
  const neighbour = { x: 300, y: 40, width: 50, height: 50 }
  const lines = snapLines([neighbour], page, [{ orientation: 'vertical', position: 700 }])
  const near = snapBox({ x: 297, y: 200, width: 20, height: 20 }, lines, 6)
  expect(near.way).toEqual({ x: 3, y: 0 })
  expect(near.guides).toEqual([{ axis: 'x', at: 300, from: 40, to: 220 }])
  expect(snapBox({ x: 704, y: 111, width: 33, height: 20 }, lines, 6).way.x).toBe(-4)
  expect(snapBox({ x: 293, y: 200, width: 40, height: 20 }, lines, 6).guides).toEqual([])
})

it('finds what shows in an area, with the containers around it', () => {
  const elements = [
    element({ id: 'g', type: 'group', x: 900, y: 900, width: 10, height: 10 }),
    element({ id: 'm', parentId: 'g', x: -500, y: 0 }),
    element({ id: 'far', x: 5000 }),
  ]
  const store = createDesignStore([{ id: 'page', name: '', width: 1000, height: 1000, elements }])
  const boxesOf = createElementBoxes(store)
  const inCorner = () => boxesOf('page').within({ x: 350, y: 850, width: 100, height: 100 }).toSorted()
  const { x, y } = boxesOf('page').boxOf('m') ?? {}
  expect([x, y]).toEqual([400, 900])
  expect(inCorner()).toEqual(['g', 'm'])
  // Only what changed is looked at again: with the containers around it, and with what lies in it.
  const move = (id: string, place: ElementPatch) =>
    store.applyChange(updateElements(store, 'page', [id], place), 'person')
  move('far', { x: 380, y: 880, width: 5, height: 5 })
  expect(inCorner()).toEqual(['far', 'g', 'm'])
  move('g', { x: 3000 })
  expect(inCorner()).toEqual(['far'])
})
