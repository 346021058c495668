import { act, render } from '@testing-library/react'
import { expect, it } from 'vitest'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasElement } from '~/modules/create/services/page/element'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import { ElementViews } from './ElementView'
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

  act(() => view.preview.show('moved', { x: 30 }))
  expect([moved.reads.count, neighbour.reads.count]).toEqual(drawn)
  act(() => void design.run(updateElements(design.store, 'page', ['moved'], { x: 30 })))
  expect(document.querySelector<HTMLElement>('[data-element-id="moved"]')?.style.left).toBe('30px')
  expect(neighbour.reads.count).toBe(drawn[1])
})
