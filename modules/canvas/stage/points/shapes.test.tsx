import { expect, it } from 'vitest'
import { pageMatrix } from '~/shared/drawing/page/elementGeometry'
import { contoursOf } from '~/modules/canvas/document/shapePath'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import { createPointEditing } from './pointEditing'
import { createStageView } from '~/modules/canvas/stage/stageView'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { applyMatrix, type Point } from '~/shared/drawing/vectors/geometry'
import { combineElementsBoolean } from '~/modules/canvas/commands/combineElements'

const box = (id: string, x: number, more: Partial<CanvasElement> = {}): CanvasElement => {
  return { id, type: 'rectangle', x, y: 0, width: 100, height: 100, fill: '#111111', ...more }
}
const none = () => undefined

it('leaves all other points of a turned shape in a turned group where they are', () => {
  const group = box('group', 100, { type: 'group', width: 250, rotation: 30, children: ['a', 'b'] })
  const members = [box('a', 0, { parentId: 'group', rotation: 15 }), box('b', 150, { parentId: 'group' })]
  const design = openDesign([{ id: 'p', name: '', width: 900, height: 900, elements: [group, ...members] }])
  const { find } = design.store
  const pointsOf = (id: string): Point[] => {
    const element = find(id)
    const nodes = element ? contoursOf(element).flatMap((contour) => contour.nodes) : []
    return nodes.map((node) => applyMatrix(pageMatrix(element!, find), node))
  }
  const before = [...pointsOf('a'), ...pointsOf('b')]
  design.select(['a'], 'group')
  design.update({ shaping: { elementId: 'a', nodeId: 'point-2' } })
  createPointEditing(createStageView(design)).move({ x: 70, y: -90 })
  const after = [...pointsOf('a'), ...pointsOf('b')]
  for (const [index, { x, y }] of before.entries()) {
    expect(after[index]?.x).toBeCloseTo(x + (index === 1 ? 70 : 0), 0)
    expect(after[index]?.y).toBeCloseTo(y - (index === 1 ? 90 : 0), 0)
  }
  design.undo()
  expect(find('a')?.type).toBe('rectangle')
})

it('drags what lies nearest to a finger: a point, or one of its handles', () => {
  const circle = box('circle', 0, { type: 'circle', width: 40, height: 40 })
  const design = openDesign([{ id: 'p', name: '', width: 900, height: 900, elements: [circle] }])
  const nodes = () => contoursOf(design.store.find('circle')!).flatMap((contour) => contour.nodes)
  const [top] = nodes().filter(({ y }) => y === 0)
  design.select(['circle'])
  design.update({ shaping: { elementId: 'circle', nodeId: top?.id } })
  const editing = createPointEditing(createStageView(design))
  const keys = { shift: false, alt: false, command: false }
  const drag = (from: Point, to: Point) => {
    const press = { screen: from, world: from, keys, target: null, isTouch: true, isPanning: false, isDouble: false }
    const gesture = editing.press(press)
    gesture?.move({ screen: to, world: to, keys })
    gesture?.end(true)
  }
  drag({ x: 21, y: 1 }, { x: 21, y: -9 })
  expect(design.store.find('circle')).toMatchObject({ y: -10, height: 50 })
  drag({ x: 30, y: -9 }, { x: 30, y: -19 })
  const { y: edge = 0 } = design.store.find('circle') ?? {}
  expect(edge).toBeLessThan(-10)
  expect(nodes().map(({ y }) => Math.round(edge + y))).toContain(-10)
})

it('joins shapes in the look of the first, and takes all others from it', () => {
  const base = box('a', 0, { opacity: 0.5 })
  const united = combineElementsBoolean([base, box('b', 50)], 'union', none)
  expect(united).toMatchObject({
    deleteIds: ['a', 'b'],
    newElement: { x: 0, y: 0, width: 150, height: 100, fill: '#111111', opacity: 0.5, svgViewBox: '0 0 150 100' },
  })
  const others = [box('b', 50), box('c', -70)]
  const left = combineElementsBoolean([base, ...others], 'subtract', none)
  expect(left).toMatchObject({ newElement: { x: 30, width: 20 } })
  const line = box('line', 0, {
    type: 'svg-path',
    svgPathData: 'M0 50L100 50',
    fill: undefined,
    stroke: 'red',
    strokeWidth: 10,
  })
  expect(combineElementsBoolean([line, base], 'intersect', none)).toMatchObject({
    newElement: { y: 45, height: 10, fill: 'red' },
  })
})

it.each<[string, CanvasElement[], string]>([
  ['one alone', [box('a', 0)], 'Need at least 2 elements'],
  ['what lies apart', [box('a', 0), box('b', 200)], 'Result is empty (shapes may not overlap)'],
  ['a picture', [box('a', 0), box('b', 0, { type: 'image' })], 'Cannot convert image to path'],
])('refuses %s', (_, elements, error) => {
  expect(combineElementsBoolean(elements, 'intersect', none)).toMatchObject({ success: false, error })
})
