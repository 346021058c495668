/*
 * Sends made-up pointer events to a bare viewport and checks what they leave in a real design: its
 * elements, its choice and its open page. The design has two pages, the first with two boxes, and
 * is built anew for each test together with the listeners.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openDesign, type OpenDesign } from '~/modules/canvas/editor/openDesign'
import { createStageView } from '~/modules/canvas/stage/stageView'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { listenToPointers } from './pointerInput'

const box = (id: string, x: number): CanvasElement => ({ id, type: 'rectangle', x, y: 0, width: 20, height: 20 })

let design: OpenDesign
let viewport: HTMLElement
let stop: () => void
beforeEach(() => {
  const page = { name: '', width: 500, height: 500, elements: [] }
  design = openDesign([
    { ...page, id: 'p', elements: [box('a', 0), box('b', 50)] },
    { ...page, id: 'q' },
  ])
  viewport = document.createElement('div')
  viewport.innerHTML = '<i data-element-id="a"></i><i data-element-id="b"></i>'
  // A dispatched event makes no active pointer, and without one the browser's own method throws.
  viewport.setPointerCapture = () => undefined
  stop = listenToPointers(createStageView(design), viewport, () => undefined)
})
afterEach(() => {
  stop()
  vi.useRealTimers()
})

function point(type: string, pointerType: string, pointerId: number, x: number, target: Element = viewport): void {
  const place = { clientX: x, clientY: 100, button: 0, bubbles: true }
  target.dispatchEvent(new PointerEvent(`pointer${type}`, { pointerType, pointerId, ...place }))
}

it('draws with a pen while the hand rests on the page', () => {
  design.update({ tool: 'pencil' })
  point('down', 'touch', 1, 300)
  point('down', 'pen', 2, 100)
  point('move', 'pen', 2, 120)
  point('down', 'touch', 3, 320)
  point('move', 'touch', 3, 400)
  point('move', 'pen', 2, 160)
  for (const id of [1, 3]) point('up', 'touch', id, 300)
  point('up', 'pen', 2, 160)
  // The first two elements are the boxes from the setup. The pen alone went from 100 to 160, hence
  // the width of 60; the touches between 300 and 400 leave no trace.
  expect(design.store.page('p')?.elements.slice(2)).toMatchObject([{ x: 100, width: 60 }])
})

it('leaves all elements chosen when one of them is held for the menu', () => {
  vi.useFakeTimers()
  const [first] = viewport.children
  design.select(['a', 'b'])
  point('down', 'touch', 1, 10, first)
  // Well past the 500 milliseconds of a long press, so the release cancels the gesture instead of
  // clicking.
  vi.advanceTimersByTime(1000)
  point('up', 'touch', 1, 10, first)
  expect(design.state.get().selectedIds).toEqual(['a', 'b'])
  // The same touch without the wait is a plain click, which narrows the choice to one.
  point('down', 'touch', 1, 10, first)
  point('up', 'touch', 1, 10, first)
  expect(design.state.get().selectedIds).toEqual(['a'])
})

it('keeps a path on its page when another one is opened', () => {
  design.update({ tool: 'pen' })
  for (const x of [100, 200]) {
    point('down', 'mouse', 1, x)
    point('up', 'mouse', 1, x)
  }
  // The pen follows the state and finishes its path on the page where it began; nothing is chosen,
  // since that page is no longer shown.
  design.update({ pageId: 'q' })
  expect(design.store.page('p')?.elements.slice(2)).toMatchObject([{ x: 100, width: 100 }])
  expect(design.state.get()).toMatchObject({ pageId: 'q', selectedIds: [] })
})
