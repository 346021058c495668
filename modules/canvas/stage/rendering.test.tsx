import { act, render } from '@testing-library/react'
import { expect, it } from 'vitest'
import { updatePage } from '~/modules/canvas/commands/pages'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import { moveElements } from '~/modules/canvas/commands/moveElements'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import { ElementViews } from './ElementView'
import { followBoard } from './board'
import { NeighbourPages } from './NeighbourPages'
import { createPreview } from './preview'
import { createStageView } from './stageView'

/** An element that counts how often its colour is read, which every drawing does. */
function watched(id: string) {
  const reads = { count: 0 }
  const element: CanvasElement = { id, type: 'rectangle', x: 0, y: 0, width: 50, height: 50 }
  Object.defineProperty(element, 'fill', { enumerable: true, get: () => ((reads.count += 1), '#31558c') })
  return { element, reads }
}

it('draws only the element that changed, and nothing while one is dragged', () => {
  const [moved, neighbour] = [watched('moved'), watched('neighbour')]
  const elements = [moved.element, neighbour.element]
  const design = openDesign([{ id: 'page', name: '', width: 100, height: 100, elements }])
  const view = createStageView(design)
  view.visible.follow({ x: 0, y: 0, width: 100, height: 100 }, 1, view.boxes(), [])
  render(<ElementViews view={view} pageId="page" />)
  const drawn = [moved.reads.count, neighbour.reads.count]
  expect(drawn[1]).toBeGreaterThan(0)

  act(() => view.preview.show([['moved', { x: 30 }]]))
  expect([moved.reads.count, neighbour.reads.count]).toEqual(drawn)
  act(() => void design.run(updateElements(design.store, 'page', ['moved'], { x: 30 })))
  expect(document.querySelector('[data-element-id="moved"]')?.getAttribute('points')).toMatch(/^30,0 80,0 /)
  expect(neighbour.reads.count).toBe(drawn[1])
})

const shape = (id: string, fields: Partial<CanvasElement> = {}): CanvasElement => {
  return { id, type: 'rectangle', x: 10, y: 20, width: 40, height: 20, fill: '#31558c', ...fields }
}

it('draws neighbouring plain shapes together, and all others in their order', () => {
  const elements = [
    shape('a'),
    shape('b', { type: 'circle' }),
    shape('turned', { rotation: 10 }),
    shape('c', { stroke: '#000000', strokeWidth: 1 }),
    shape('d', { shape: 'star' }),
    shape('faint', { opacity: 0.5 }),
    shape('last'),
  ]
  const design = openDesign([{ id: 'page', name: '', width: 100, height: 100, elements }])
  const view = createStageView(design)
  view.visible.follow({ x: 0, y: 0, width: 100, height: 100 }, 1, view.boxes(), [])
  expect(view.visiblePieces('page')).toEqual([['a', 'b'], ['turned'], ['c', 'd'], ['faint'], ['last']])
})

it.each([
  ['moved', { x: 30, y: 25 }, 'translate(20px, 5px)', ''],
  ['stretched', { x: 0, width: 80 }, 'translate(-10px, 0px)', 'matrix(2,0,0,1,-10,0)'],
  ['turned about its middle', { rotation: 90 }, 'translate(0px, 0px)', 'matrix(0,1,-1,0,60,0)'],
])('shows a shape in a shared drawing %s', (_, patch, way, transform) => {
  const design = openDesign([{ id: 'page', name: '', width: 100, height: 100, elements: [shape('a'), shape('b')] }])
  const view = createStageView(design)
  view.visible.follow({ x: 0, y: 0, width: 100, height: 100 }, 1, view.boxes(), [])
  const { container } = render(<ElementViews view={view} pageId="page" />)
  const preview = createPreview(design.store, () => container)
  preview.show([['b', patch]])
  const { style } = preview.nodeOf('b') ?? {}
  expect([`translate(${style?.translate.replace(' ', ', ')})`, style?.transform]).toEqual([way, transform])
  preview.clear()
  expect([style?.translate, style?.transform]).toEqual(['', ''])
})

it('keeps the drawing of many shapes that move together, until one of them changes', () => {
  const ids = Array.from({ length: 30 }, (_, index) => `s${index}`)
  const elements = ids.map((id) => shape(id))
  const design = openDesign([{ id: 'page', name: '', width: 100, height: 100, elements }])
  const view = createStageView(design)
  view.visible.follow({ x: 0, y: 0, width: 100, height: 100 }, 1, view.boxes(), [])
  const { container } = render(<ElementViews view={view} pageId="page" />)
  const placeOf = (id: string) => {
    const node = container.querySelector(`[data-element-id="${id}"]`)
    return [node?.parentElement?.getAttribute('transform'), node?.getAttribute('points')?.split(' ')[0]]
  }
  act(() => void design.run(moveElements(design.store, 'page', ids, { x: 15, y: 5 })))
  expect(placeOf('s7')).toEqual(['translate(15 5)', '10,20'])

  const preview = createPreview(design.store, () => container)
  preview.show([['s7', { width: 80 }]])
  expect(preview.nodeOf('s7')?.style.transform).toBe('matrix(2,0,0,1,-10,0)')
  preview.clear()
  act(() => void design.run(updateElements(design.store, 'page', ['s7'], { width: 80 })))
  expect(placeOf('s7')).toEqual([null, '25,25'])
})

it('lets a group follow while one of its members is dragged', () => {
  const group: CanvasElement = { id: 'g', type: 'group', x: 0, y: 0, width: 60, height: 40, children: ['a', 'b'] }
  const [a, b] = [shape('a', { x: 0, y: 0, parentId: 'g' }), shape('b', { x: 20, y: 20, parentId: 'g' })]
  const { store } = openDesign([{ id: 'page', name: '', width: 200, height: 200, elements: [group, a, b] }])
  const preview = createPreview(store, () => null)
  preview.move(['a'], { x: -30, y: 0 })
  expect(preview.find('g')).toMatchObject({ x: -30, width: 90 })
  expect([preview.find('a')?.x, preview.find('b')?.x]).toEqual([0, 50])
  preview.move(['a'], { x: 0, y: 0 })
  expect(preview.find('g')).toBe(store.find('g'))
})

it('shows pages beside the open one, which stays where it is seen when it moves on the board', () => {
  const page = (id: string) => ({ id, name: '', width: 120, height: 100, elements: [] })
  const design = openDesign([page('open'), page('next')])
  const view = createStageView(design)
  const { container } = render(<NeighbourPages view={view} />)
  const stop = followBoard({ view, designId: 'deck' })
  const left = () => container.querySelector<HTMLElement>('[data-neighbour="next"]')?.style.left
  expect(left()).toBeUndefined()
  act(() => design.update({ isBoard: true }))
  expect(left()).toBe('130px')
  const { panX } = design.camera
  act(() => void design.run(updatePage('open', { spreadPosition: { x: -50, y: 0 } })))
  expect([left(), design.camera.panX - panX]).toEqual(['180px', -50])
  act(() => design.update({ pageId: 'next' }))
  expect(design.camera.panX - panX).toBe(130)
  stop()
})
