import { expect, it } from 'vitest'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import type { ElementType } from '~/shared/drawing/page/element'
import { createStageView } from '~/modules/canvas/stage/stageView'
import { joinableAt } from './connectorGesture'

const box = (id: string, type: ElementType, x: number, size: number) => ({
  id,
  type,
  x,
  y: x,
  width: size,
  height: size,
})

it.each([
  ['inside a note', 150, 'note'],
  ['right beside it, on the section that holds it', 95, 'note'],
  ['where only the section lies', 50, 'section'],
  ['within a note, near another one', 195, 'note'],
  ['right beside the section', -5, 'section'],
  ['out in the open', -20, undefined],
])('joins a line that ends %s', (_place, at, id) => {
  const elements = [box('section', 'section', 0, 400), box('note', 'sticky', 100, 100), box('other', 'sticky', 202, 50)]
  const design = openDesign([{ id: 'p', name: '', width: 800, height: 800, elements }])
  const view = createStageView(design)
  expect(joinableAt(view, { x: at, y: at })).toBe(id)
})

it('keeps the reach the same on the screen when the board is small', () => {
  const elements = [box('note', 'sticky', 100, 100)]
  const design = openDesign([{ id: 'p', name: '', width: 800, height: 800, elements }])
  const view = createStageView(design)
  design.camera.setState({ zoom: 0.25 })
  expect(joinableAt(view, { x: 70, y: 150 })).toBe('note')
})
