import { expect, it } from 'vitest'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { changeToken, type DesignToken, patchOf, removeToken, tokensOf } from './designValues'

const radius = (value: number): DesignToken => ({
  id: 'soft',
  name: 'Soft',
  type: 'radius',
  modes: { default: { value } },
})
const box = (id: string): CanvasElement => ({ id, type: 'rectangle', width: 40, height: 40 })

it('lets all follow a value that have not been changed since, in one step of undo', () => {
  const elements = ['one', 'other', 'changed'].map((id) => ({ ...box(id), ...patchOf(box(id), 'corners', radius(8)) }))
  elements[2]!.borderRadius = 3
  const design = openDesign([{ id: 'page', name: 'Page', width: 100, height: 100, elements }])
  const corners = () => design.store.pages.get()[0]?.elements.map(({ borderRadius }) => borderRadius)
  changeToken(design, radius(8))
  for (const value of [9, 12, 9999]) changeToken(design, radius(value), true)
  design.settle()
  expect(corners()).toEqual([9999, 9999, 3])
  design.undo()
  expect([corners(), tokensOf(design.metadata.get())]).toEqual([[8, 8, 3], [radius(8)]])
  design.redo()
  expect([corners(), tokensOf(design.metadata.get())]).toEqual([[9999, 9999, 3], [radius(9999)]])
  removeToken(design, radius(9999))
  expect([corners(), tokensOf(design.metadata.get())]).toEqual([[9999, 9999, 3], []])
})
