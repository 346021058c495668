import { beforeEach, expect, it } from 'vitest'
import type { CanvasElement, Point } from '~/shared/drawing/page/element'
import { openDesign, type OpenDesign } from '~/modules/canvas/editor/openDesign'
import { createStageView, type StageView } from '~/modules/canvas/stage/stageView'
import { pathDataFromAnchors, smoothFreehandPoints } from '~/modules/canvas/tools/pathPoints'
import { eraserGesture, lassoGesture, pencilGesture } from './freehandGestures'
import type { Gesture } from './gesture'
import { createPen } from './penGesture'

const keys = { shift: false, alt: false, command: false }
const box = (id: string, x: number, more: Partial<CanvasElement> = {}): CanvasElement => {
  return { id, type: 'rectangle', x, y: 0, width: 20, height: 20, ...more }
}

let design: OpenDesign
let view: StageView
beforeEach(() => {
  const elements = [box('a', 0), box('b', 50), box('locked', 100, { locked: true }), box('far', 900)]
  design = openDesign([{ id: 'p', name: '', width: 1000, height: 1000, elements }])
  view = createStageView(design)
})
const ids = () => design.store.page('p')?.elements.map(({ id }) => id)

function drag(gesture: Gesture | undefined, ...places: Point[]): void {
  for (const world of places) gesture?.move({ world, screen: world, keys })
  gesture?.end(places.length > 0)
}

it('bends a stroke through all of its points', () => {
  const [first, ...others] = smoothFreehandPoints([
    { x: 0, y: 0 },
    { x: 60, y: 0 },
    { x: 60, y: 60 },
  ])
  expect(first).toMatchObject({ type: 'corner', command: 'M', handleOut: { x: 10, y: 0 } })
  expect(others.map(({ command }) => command)).toEqual(['C', 'C'])
  const two = smoothFreehandPoints([
    { x: 0, y: 0 },
    { x: 9, y: 9 },
  ])
  expect(pathDataFromAnchors(two)).toBe('M 0 0 L 9 9')
  expect(pathDataFromAnchors(two.slice(0, 1), true)).toBe('M 0 0')
})

it('erases what it passes but not what is locked, and one undo brings all of it back', () => {
  drag(eraserGesture(view, { x: 10, y: 10 }), { x: 60, y: 10 }, { x: 110, y: 10 })
  expect(ids()).toEqual(['locked', 'far'])
  design.undo()
  expect(ids()).toEqual(['a', 'b', 'locked', 'far'])
})

it('erases nothing with a finger that goes on to zoom', () => {
  eraserGesture(view, { x: 10, y: 10 }).cancel()
  const begun = eraserGesture(view, { x: 10, y: 10 })
  begun.move({ world: { x: 60, y: 10 }, screen: { x: 60, y: 10 }, keys })
  expect(ids()).toEqual(['locked', 'far'])
  begun.cancel()
  expect(ids()).toEqual(['a', 'b', 'locked', 'far'])
})

it('erases a shape where it is drawn, and in a group only what is neither hidden nor locked', () => {
  const ring = {
    type: 'svg-path' as const,
    svgPathData: 'M0 0H200V200H0Z',
    fill: undefined,
    stroke: 'red',
    strokeWidth: 4,
  }
  const elements = [
    box('ring', 0, { ...ring, width: 200, height: 200 }),
    box('frame', 40, { type: 'frame', width: 120, height: 120, fill: 'white', children: ['free', 'held'] }),
    box('free', 20, { parentId: 'frame', y: 20 }),
    box('held', 50, { parentId: 'frame', type: 'group', locked: true, y: 20, children: ['inner'] }),
    box('inner', 0, { parentId: 'held' }),
  ]
  design = openDesign([{ id: 'p', name: '', width: 1000, height: 1000, elements }])
  drag(eraserGesture(createStageView(design), { x: 30, y: 30 }), { x: 150, y: 30 })
  expect(ids()).toEqual(['ring', 'frame', 'held', 'inner'])
  drag(eraserGesture(createStageView(design), { x: 180, y: 100 }), { x: 230, y: 100 })
  expect(ids()).toEqual(['frame', 'held', 'inner'])
})

it('chooses what lies within the lasso as a whole', () => {
  drag(lassoGesture(view, { x: 40, y: -10 }), { x: 140, y: -10 }, { x: 140, y: 40 }, { x: 40, y: 40 })
  expect(design.state.get().selectedIds).toEqual(['b', 'locked'])
})

it('keeps drawn paths in the box that they fill', () => {
  drag(pencilGesture(view, { x: 200, y: 300 }), { x: 260, y: 340 })
  expect(design.store.page('p')?.elements.at(-1)).toMatchObject({ x: 200, y: 300, width: 60, height: 40 })

  const pen = createPen(view)
  drag(pen.press({ x: 300, y: 300 }, keys, false))
  drag(pen.press({ x: 400, y: 300 }, keys, false))
  drag(pen.press({ x: 400, y: 400 }, keys, false))
  drag(pen.press({ x: 500, y: 200 }, keys, false))
  view.takeBackPoint?.()
  pen.press({ x: 303, y: 303 }, keys, false)
  expect(design.store.page('p')?.elements.at(-1)).toMatchObject({
    isClosed: true,
    svgPathData: 'M 0 0 L 100 0 L 100 100 Z',
  })
})

it('leaves what is drawn over a frame of an endless page in that frame', () => {
  const elements = [box('frame', 40, { type: 'frame', y: 30, width: 120, height: 120, fill: 'white' })]
  design = openDesign([{ id: 'p', name: '', width: 1000, height: 1000, isEndless: true, elements }])
  view = createStageView(design)
  drag(pencilGesture(view, { x: 50, y: 50 }), { x: 90, y: 80 })
  expect(design.store.page('p')?.elements.at(-1)).toMatchObject({ parentId: 'frame', x: 10, y: 20 })
})
